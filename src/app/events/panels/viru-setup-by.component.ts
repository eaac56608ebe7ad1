/*
 * Shows the owner of a tournament with picture, name, school and, if there is an address, a mail
 * link. The helpers `ownerName` and `mailto` are exported and work without the component. `mailto`
 * puts back only the first `@` after escaping; a second one stays `%40`.
 */
import { Component, computed, input } from '@angular/core';
import { plainText } from '#app/auth/org-search/plain-text';
import type { ViruListEntry, ViruOwner } from '#app/core/net/endpoints/tournament/viru-records';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';

/**
 * Empty or missing parts are dropped before joining, so an owner without a salutation gets no
 * leading space.
 */
export const ownerName = (owner: ViruOwner): string =>
  [owner.ownerUserSalutation, owner.ownerUserFirstname, owner.ownerUserLastname].filter(Boolean).join(' ');

/**
 * Makes a link that writes an e-mail. Both texts come from another school, so they are escaped: they can't add
 * recipients.
 */
export const mailto = (address: string, subject: string): string =>
  `mailto:${encodeURIComponent(address).replace('%40', '@')}?subject=${encodeURIComponent(subject)}`;

/** Shows the teacher who set up a tournament. */
@Component({
  selector: 'qlv-viru-setup-by',
  imports: [AvatarComponent],
  template: `
    <qlv-avatar size="100" [url]="group().ownerUserAvatar" />
    <div>
      <h4>{{ name() }}</h4>
      @if (group().ownerUserEmail; as address) {
        <a target="_blank" rel="noopener" [href]="mailto(address, emailSubject())">{{ address }}</a>
      }
      <p>{{ school() }}</p>
    </div>
  `,
  styles: `
    :host {
      gap: var(--space-4);
      box-shadow: none;
      overflow-wrap: anywhere;
    }
    h4,
    p {
      margin: 0;
    }
  `,
  host: { class: 'paper cluster' },
})
export class ViruSetupByComponent {
  /** The tournament. */
  readonly group = input.required<ViruListEntry>();
  readonly emailSubject = input('Rad ad ida Vezaz Query');

  /**
   * A template can reach only members of its class, so the function is repeated here as a field.
   */
  protected readonly mailto = mailto;
  protected readonly name = computed(() => ownerName(this.group()));
  /**
   * A missing school name becomes an empty string before `plainText` gets it.
   */
  protected readonly school = computed(() => plainText(this.group().ownerOrgName ?? ''));
}
