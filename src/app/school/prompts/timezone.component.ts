/*
 * Loads the zones from the time service, labels them in the user's language and offers them in a
 * select. The parent gives the current zone as an input and hears of a choice through the output;
 * nothing is saved here.
 */
import { Component, inject, input, output, resource } from '@angular/core';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { TimeApi } from '#app/core/net/endpoints/time.api';
import type { TimezoneRecord } from '#app/core/net/endpoints/timezone-record';
import { Loaded } from '#app/kit/state/loaded.component';

/** A list from which to choose a time zone. */
@Component({
  selector: 'qlv-timezone',
  imports: [Loaded, MatSelectModule, TranslatePipe],
  template: `
    <qlv-loaded [small]="true">
      <ng-template [of]="zones" let-zones>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'manageOrg.selectTimezone' | translate }}</mat-label>
          <mat-select required [value]="timezone()">
            @for (entry of zones; track entry.zone.value) {
              <mat-option
                [value]="entry.zone.value"
                (onSelectionChange)="$event.isUserInput && timezoneChanged.emit(entry.zone)"
                >{{ entry.label }}</mat-option
              >
            }
          </mat-select>
        </mat-form-field>
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    mat-form-field {
      inline-size: 100%;
    }
  `,
})
export class TimezoneComponent {
  private readonly timeApi = inject(TimeApi);
  private readonly translate = inject(TranslateService);

  /** The name of the zone that is shown first. */
  readonly timezone = input<string>();
  /**
   * Emits only for a choice by the user. The select also reports the preset value and the option
   * that loses its place, which the template holds back with `isUserInput`.
   */
  readonly timezoneChanged = output<TimezoneRecord>();

  /**
   * The labels are made while loading, so a later change of language doesn't alter them. With
   * `Etc/GMT` as the input no option matches, and the select starts empty.
   */
  protected readonly zones = resource({
    loader: async () =>
      (await this.timeApi.timezones())
        // A school that has not chosen yet has this zone, so it isn't offered as a choice.
        .filter(({ value }) => value !== 'Etc/GMT')
        .map((zone) => ({ zone, label: this.labelOf(zone) })),
  });

  /**
   * `instant` gives back the key itself when there is no translation, which is how a missing text
   * is recognised. The service's own text is then shown, without the `timezones.` prefix.
   */
  private labelOf({ text }: TimezoneRecord): string {
    const key = `timezones.${text}`;
    const label: string = this.translate.instant(key);
    return label === key ? text : label;
  }
}
