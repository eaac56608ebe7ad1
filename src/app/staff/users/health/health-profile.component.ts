/*
 * Turns a user's profile into a wrapping list of labelled facts, followed by the bands if there
 * are any. One computed list holds the facts as label, text and an optional badge kind, and the
 * template loops over it, so a new fact needs only a new entry there. Times pass through a helper
 * that keeps an unusable one from breaking the rest.
 */
import { Component, computed, input } from '@angular/core';
import type { UserHealthProfile } from '#app/core/net/endpoints/staff/user-health-report';
import { shortDate, shortDateTime } from '#app/staff/shown/staff-dates';

/** Writes a time. The formatters throw an error if it is no date. */
function dated(unixSeconds: number, write: (unixSeconds: number) => string): string {
  try {
    // Called inside the try so that an error from the formatter is caught here. Uncaught, it would
    // leave the computed list, and one bad time would cost the user's whole profile.
    return write(unixSeconds);
  } catch {
    return 'Invalid date';
  }
}

/** Shows which user is being examined. */
@Component({
  selector: 'qlv-health-profile',
  template: `
    <dl>
      @for (entry of entries(); track entry.label) {
        <div>
          <dt>{{ entry.label }}:</dt>
          <dd [class]="entry.kind && 'badge ' + entry.kind">{{ entry.text }}</dd>
        </div>
      }
      @if (profile().bands.length) {
        <div>
          <dt>Bands:</dt>
          <dd>
            @for (band of profile().bands; track band.bandId) {
              <span class="badge" [class.maths]="band.bandType === 'maths'"
                >{{ band.bandName }} ({{ band.bandType }})</span
              >
            }
          </dd>
        </div>
      }
    </dl>
  `,
  styles: `
    dl {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2) var(--space-5);
      margin: 0;
      padding: var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
      background: var(--surface);
    }
    dl > div {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      gap: var(--space-1);
    }
    dt {
      color: var(--text-dim);
    }
    dd {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-1);
      margin: 0;
      font-weight: 500;
      overflow-wrap: anywhere;
    }
    .badge {
      padding: 1px var(--space-2);
      border: 1px solid var(--line-strong);
      border-radius: var(--radius-full);
      background: var(--surface-soft);
      font-size: var(--text-sm);
    }
    .pupil,
    .maths {
      border-color: var(--info);
      background: color-mix(in srgb, var(--info) 12%, var(--surface));
    }
    .teacher {
      border-color: var(--success);
      background: color-mix(in srgb, var(--success) 12%, var(--surface));
    }
  `,
})
export class HealthProfileComponent {
  readonly profile = input.required<UserHealthProfile>();

  /**
   * The template tracks entries by label, so no two may share one. An entry with a kind gets the
   * class "badge" plus that kind; one without gets no class.
   */
  protected readonly entries = computed((): { label: string; text: string; kind?: string }[] => {
    const user = this.profile();
    // Starts with a space because it is put straight after the status: a status "X" with an
    // average of 3 reads "X (3s avg)". An average of 0 is still written; only a missing one is
    // left out.
    const speed = user.averageTime == null ? '' : ` (${user.averageTime}s avg)`;
    // Missing names are dropped before joining, so no stray space remains. Year 0 is a real year
    // and is shown, while null or an empty year drops the entry. An account type other than pupil
    // or teacher gets the kind "other", which has no colours of its own here and looks like a
    // plain badge.
    return [
      { label: 'ID', text: String(user.id) },
      { label: 'Name', text: [user.firstName, user.lastName].filter(Boolean).join(' ') },
      { label: 'Username', text: user.username },
      { label: 'Org', text: `${user.orgName} (${user.mainOrgId})` },
      ...(user.yeargroup || user.yeargroup === 0 ? [{ label: 'Year', text: String(user.yeargroup) }] : []),
      {
        label: 'Type',
        text: user.accountType,
        kind: ['pupil', 'teacher'].includes(user.accountType) ? user.accountType : 'other',
      },
      { label: 'Vorl Status', text: user.vorlantStatus ? user.vorlantStatus + speed : 'No record' },
      { label: 'Wonde', text: user.wondeLinked ? `Linked (${user.wondeId})` : 'Not linked' },
      { label: 'Last seen', text: user.lastSeen == null ? 'Never' : dated(user.lastSeen, shortDateTime) },
      { label: 'Created', text: user.createdAt == null ? '' : dated(user.createdAt, shortDate) },
    ];
  });
}
