/*
 * Offers the classes in a select menu and loads them from the service the first time they are
 * needed. The options carry ids, and the chosen id is turned back into a class before it is told
 * to the parent. The selection isn't kept here: the parent has to pass the new class in again
 * through selectedBand. While the classes load, or if that fails and there are none to show, a
 * disabled option in the menu says so.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import type { PlayingClass } from '#app/tournaments/data/leaderboard-records';
import { Viru2Service } from '#app/tournaments/data/viru2.service';

/** Picks one of the school's classes that have played in the event. */
@Component({
  selector: 'qlv-viru2-leaderboard-custom-class-filter',
  imports: [DvIconComponent, MatProgressSpinner, MatSelectModule, TranslatePipe],
  template: `
    <mat-form-field appearance="outline" subscriptSizing="dynamic">
      <dv-icon matIconPrefix fontIcon="group" [size]="20" />
      <mat-label>{{ 'COMMON.mathsBand' | translate }}</mat-label>
      <mat-select
        [disabled]="disabled()"
        [value]="selectedBand()?.id ?? null"
        (opened)="open()"
        (selectionChange)="choose($event.value)"
      >
        <mat-option [value]="null">
          <span class="cluster"><dv-icon fontIcon="group" /> {{ 'viruBoards.allClasses' | translate }}</span>
        </mat-option>
        @for (band of classesThatPlayed(); track band.id) {
          <mat-option [value]="band.id">{{ band.name }}</mat-option>
        }
        @if (loadClasses.busy()) {
          <mat-option disabled>
            <span class="cluster">
              <mat-spinner aria-hidden="true" [diameter]="18" /> {{ 'viruBoards.loading' | translate }}
            </span>
          </mat-option>
        } @else if (loadClasses.failure() && !classesThatPlayed()) {
          <mat-option disabled>{{ 'viruBoards.classesNotLoaded' | translate }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      --mat-form-field-container-height: 48px;
      --mat-form-field-container-vertical-padding: 12px;

      inline-size: 100%;
    }
    [matIconPrefix] {
      padding-inline: var(--space-3) var(--space-2);
    }
  `,
})
export class Viru2LeaderboardCustomClassFilterComponent {
  private readonly viru2Service = inject(Viru2Service);

  readonly viru = input.required<ViruEvent>();
  readonly disabled = input(false);
  readonly selectedBand = input<PlayingClass | null>();
  /**
   * Fires on each opening of the menu, before anything is chosen and whether or not the classes
   * have to be loaded.
   */
  readonly opened = output();
  /** Tells the chosen class. Null stands for all classes. */
  readonly classChanged = output<PlayingClass | null>();

  /**
   * No value means that the classes haven't been loaded. An empty list counts as loaded, so it
   * doesn't cause another request.
   */
  protected readonly classesThatPlayed = computed(() => this.viru2Service.classesThatPlayed(this.viru().id));
  /**
   * The template reads the state of this action for the options that tell of loading and failure.
   */
  protected readonly loadClasses = action(() => this.viru2Service.loadClasses(this.viru()), { inline: 'only' });

  /**
   * Loads the classes when the menu opens, unless the leaderboard of the school's pupils has been shown before: they
   * came with it.
   */
  protected open(): void {
    this.opened.emit();
    // Isn't waited for, since the menu is open already and shows the loading option. After a
    // failure there is still no list, so the next opening tries again.
    if (!this.classesThatPlayed()) void this.loadClasses();
  }

  protected choose(id: number | null): void {
    // Null matches no class and so comes out as null, which is the option for all classes. An id
    // that isn't in the list gives null too.
    this.classChanged.emit(this.classesThatPlayed()?.find((band) => band.id === id) ?? null);
  }
}
