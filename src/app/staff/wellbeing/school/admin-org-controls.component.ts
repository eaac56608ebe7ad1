/*
 * Loads the controls of one school and shows them as a row of chips. The id passes through
 * `lastId` into the resource, and the loaded controls pass through `chipsOf`, which decides on
 * wording and look. Loading and failure are shown by the status element, whose retry repeats the
 * request for the same school.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { OrgWellbeingControls } from '#app/core/net/endpoints/staff/wellbeing-records';
import { LoadStatusComponent } from '#app/staff/wellbeing/pieces/load-status.component';
import { lastId } from '#app/staff/wellbeing/pieces/org-summary';

/**
 * `text` is what is seen. `label` replaces it for screen readers where the short form reads badly,
 * and then the chip gets the role `img`; without a label the text itself is read.
 */
interface ControlChip {
  text: string;
  label?: string;
  /** `set` for a limit that the school has set, `assumed` for a value that isn't known, otherwise `off`. */
  look: 'set' | 'off' | 'assumed';
}

/**
 * The keys are values of the setting `leaderboardNames`. The type admits undefined, so a lookup
 * has to allow for a key that isn't listed.
 */
const privacyLabels: Readonly<Record<string, string | undefined>> = {
  vorl: 'Vorl names only',
  initial: 'First name + initial',
  both: 'Full names',
};

/** Shows the settings of a school that limit when and how long its pupils play. */
@Component({
  selector: 'qlv-admin-org-controls',
  imports: [LoadStatusComponent],
  template: `
    <h4>School controls</h4>
    <qlv-load-status
      [waiting]="controls.isLoading() && 'Loading controls…'"
      [error]="controls.error() && 'School controls unavailable'"
      (retried)="controls.reload()"
    />
    <div class="cluster" aria-live="polite">
      @for (chip of chips(); track $index) {
        <span class="chip" [class]="chip.look" [attr.role]="chip.label && 'img'" [attr.aria-label]="chip.label">{{
          chip.text
        }}</span>
      }
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
      padding: var(--space-3) var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
    }
    h4 {
      font-size: var(--text-md);
    }
    .chip {
      padding: var(--space-1) var(--space-3);
      border: 1px solid var(--line-strong);
      border-radius: var(--radius-full);
      background: var(--surface-soft);
      font-size: var(--text-sm);
    }
    .set {
      border-color: var(--info);
      background: color-mix(in srgb, var(--info) 12%, var(--surface));
    }
    .assumed {
      border-color: var(--highlight-strong);
      background: color-mix(in srgb, var(--warning) 35%, var(--surface));
    }
  `,
})
export class AdminOrgControlsComponent {
  private readonly api = inject(AdminApi);

  readonly orgId = input<number | null>();

  /**
   * The signal from `lastId` serves as the parameter function. Until there is a valid id it gives
   * undefined, and the resource stays idle. If a valid id is followed by null, the controls of the
   * earlier school remain.
   */
  protected readonly controls = resource({
    params: lastId(this.orgId),
    loader: ({ params }) => this.api.getOrgControls(params),
  });
  /**
   * A failed resource throws when its value is read, so `hasValue()` comes first. While there are
   * no controls the list is empty.
   */
  protected readonly chips = computed(() => (this.controls.hasValue() ? chipsOf(this.controls.value()) : []));
}

/**
 * Gives two to four chips in a fixed order: curfew and play cap are always there, if only as off,
 * whereas time zone and leaderboard names appear only if the school's data has them. A curfew
 * needs both times as well as its active flag. With sign-in from 07:00 to 19:00 the chip reads
 * `Curfew 19:00–07:00`. A cap of 45 minutes reads `Play cap 45 min/day`, with an addition if it
 * holds out of hours only.
 */
function chipsOf({ curfew, playCap, timezone, privacy }: OrgWellbeingControls): ControlChip[] {
  // Pupils may sign in between these times, so the curfew begins with the second and ends with the first.
  const { from, to } = curfew;
  // Without privacy settings this holds no name, and the chip that would use it is left out below.
  const names = privacy && (privacyLabels[privacy.leaderboardNames] ?? '');
  return [
    curfew.active && from && to
      ? {
          text: `Curfew ${to}–${from}`,
          label: `Curfew from ${to} to ${from}; pupils can log in between ${from} and ${to}`,
          look: 'set',
        }
      : { text: 'Curfew: Off', label: 'Curfew off', look: 'off' },
    playCap.active
      ? {
          text: `Play cap ${playCap.minutes} min/day${playCap.outOfHoursOnly ? '\u00a0· out-of-hours only' : ''}`,
          label: `Play cap ${playCap.minutes} minutes per day${playCap.outOfHoursOnly ? ', out of hours only' : ''}`,
          look: 'set',
        }
      : { text: 'Play cap: Off', label: 'Play cap off', look: 'off' },
    ...(timezone
      ? [
          timezone.isDefault
            ? ({ text: `Times in ${timezone.name} (assumed)`, look: 'assumed' } as const)
            : ({ text: `Times in ${timezone.name}`, look: 'off' } as const),
        ]
      : []),
    ...(privacy
      ? [
          {
            text: `Leaderboard names: ${names}${privacy.isDefault ? '\u00a0(default)' : ''}`,
            label: `Leaderboard names: ${names}`,
            look: 'set',
          } as const,
        ]
      : []),
  ];
}
