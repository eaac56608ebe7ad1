/*
 * Collects one choice for each level with several records and hands them all over together. Each
 * radio group writes its record id under its level, and the button stays disabled until no level
 * is missing. Nothing is preselected, not even the record marked as earliest, so staff must decide
 * for each level. The choices stay in this component until they are emitted; the records
 * themselves aren't touched.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';
import { statusKeyOf } from './cert-levels';
import type { CertRecordsData } from './duplicate-groups';

/** The id of the record to keep for each level that has several. */
export type DuplicateChoices = Readonly<Record<number, number>>;

/** Asks which record to keep where a level has several. */
@Component({
  selector: 'qlv-admin-user-certificate-recalc-duplicate-view',
  imports: [DvIconComponent, FromUnixPipe, MatButton, MatRadioModule, TranslatePipe],
  template: `
    <div>
      <button matButton type="button" (click)="backToInput.emit()">
        <dv-icon matButtonIcon fontIcon="arrow_back" />
        {{ 'ADMIN.recalcUser.backToInput' | translate }}
      </button>
    </div>
    <h3>{{ 'ADMIN.recalcUser.duplicatesTitle' | translate }}</h3>
    <p>{{ 'ADMIN.recalcUser.duplicatesIntro' | translate }}</p>
    @for (group of recordsData().duplicateGroups; track group.level) {
      <section class="group">
        <h4 [id]="'level-' + group.level">
          {{ 'ADMIN.recalcUser.levelOf' | translate: { level: group.level } }}
          ({{ 'ADMIN.recalcUser.vorlStatuses.' + statusKeyOf(group.level) | translate }})
        </h4>
        <mat-radio-group
          class="records"
          [attr.aria-labelledby]="'level-' + group.level"
          (change)="choose(group.level, $event.value)"
        >
          @for (record of group.records; track record.id) {
            <mat-radio-button [value]="record.id">
              <span class="cluster">
                <span>
                  {{ record.timestamp * 1000 | fromUnix: 'YYYY-MM-DD HH:mm' }} •
                  {{ 'ADMIN.recalcUser.duplicateSpeed' | translate: { speed: record.studio_speed_ms } }}
                  {{ 'ADMIN.recalcUser.duplicateId' | translate: { id: record.id } }}
                </span>
                @if ($first) {
                  <span class="earliest">{{ 'ADMIN.recalcUser.earliest' | translate }}</span>
                }
              </span>
            </mat-radio-button>
          }
        </mat-radio-group>
      </section>
    }
    <div>
      <button matButton="filled" type="button" [disabled]="!isComplete()" (click)="duplicatesResolved.emit(chosen())">
        {{ 'ADMIN.recalcUser.apply' | translate }}
      </button>
    </div>
  `,
  styles: `
    .group {
      padding: var(--space-3) var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
    }
    .records {
      display: grid;
    }
    .earliest {
      padding-inline: var(--space-2);
      border-radius: var(--radius-full);
      background: var(--surface-strong);
      color: var(--on-surface-strong);
      font-size: var(--text-xs);
      font-weight: 700;
    }
  `,
  host: { class: 'stack' },
})
export class AdminUserCertificateRecalcDuplicateViewComponent {
  /**
   * The template marks the first record of each group as the earliest, so the groups must arrive
   * sorted by time. Timestamps are in seconds, and the template multiplies them by 1000 for the
   * date pipe.
   */
  readonly recordsData = input.required<CertRecordsData>();
  readonly duplicatesResolved = output<DuplicateChoices>();
  readonly backToInput = output<void>();

  /**
   * A template reaches only members of its class, so the imported function needs a field.
   */
  protected readonly statusKeyOf = statusKeyOf;
  /**
   * Maps level to record id: `{ 3: 12, 5: 20 }` keeps record 12 for level 3 and record 20 for
   * level 5. It isn't reset when `recordsData` changes, so choices for earlier records would
   * remain.
   */
  protected readonly chosen = signal<DuplicateChoices>({});
  /**
   * `in` asks whether the level has an entry, whatever the id is. With groups for levels 3 and 5,
   * `{ 3: 12 }` isn't enough yet. Without any groups this is true at once.
   */
  protected readonly isComplete = computed(() =>
    this.recordsData().duplicateGroups.every(({ level }) => level in this.chosen()),
  );

  protected choose(level: number, id: number): void {
    // Builds a new object, because a signal ignores an update that returns the same one. A second
    // choice for a level replaces the first.
    this.chosen.update((chosen) => ({ ...chosen, [level]: id }));
  }
}
