/*
 * Looks up the health report of one user and prepares it for the template. The user comes from the
 * search field through diagnose, or from the address through deepLinkUserId. Both end in the asked
 * signal, and a change of it makes the resource load. The report and the error are derived from
 * the resource, so nothing sets them by hand. A search also puts its id in the address.
 */
import { Component, computed, ElementRef, inject, input, linkedSignal, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { failureText } from '#app/core/net/clients/server-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { FigureTileComponent, type TileTone } from '#app/staff/wellbeing/pieces/figure-tile.component';
import { AdminDigitalWellbeingPanelsComponent } from '#app/staff/wellbeing/pupil/admin-digital-wellbeing-panels.component';
import {
  deviceColumns,
  gameColumns,
  levelUpColumns,
  loginColumns,
  queueColumns,
  sessionColumns,
} from './health-columns';
import { type HealthLevel, metricCards } from './health-levels';
import { idInAddress } from '#app/staff/tools/id-in-address';
import { HealthProfileComponent } from './health-profile.component';
import { HealthSectionComponent } from './health-section.component';

const sections = [
  { id: 'section-metrics', name: 'Metrics', title: 'Health Metrics' },
  { id: 'section-wellbeing', name: 'Digital Wellbeing', title: 'Digital Wellbeing' },
  { id: 'section-games', name: 'Games', title: 'Recent Games' },
  { id: 'section-sessions', name: 'Sessions', title: 'Sessions' },
  { id: 'section-queue', name: 'Queue Failures', title: 'Queue Failures' },
  { id: 'section-devices', name: 'Devices', title: 'Devices and Connections' },
  { id: 'section-logins', name: 'Logins', title: 'Login Sessions' },
  { id: 'section-levelup', name: 'Level Up History', title: 'Level Up History' },
] as const;

const tones: Readonly<Record<HealthLevel, TileTone>> = {
  none: 'plain',
  healthy: 'good',
  warning: 'warning',
  critical: 'alert',
};

/** Shows why a user's games may not have been recorded or counted. */
@Component({
  selector: 'qlv-admin-user-health',
  imports: [
    AdminDigitalWellbeingPanelsComponent,
    FigureTileComponent,
    HealthProfileComponent,
    HealthSectionComponent,
    MatButton,
    MatInputModule,
    TranslatePipe,
  ],
  templateUrl: './admin-user-health.component.html',
  styleUrl: './admin-user-health.component.scss',
  host: { class: 'stack' },
})
export class AdminUserHealthComponent {
  private readonly api = inject(AdminApi);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Id of a user who is looked up at once. Without one, the present user stays. */
  readonly deepLinkUserId = input<number | null>(null);

  private readonly nameInAddress = idInAddress('u');
  /**
   * An id from the address replaces the typed text. If the id goes away, the text stays: after 42,
   * null still leaves '42'.
   */
  protected readonly searchUserId = linkedSignal<number | null, string>({
    source: this.deepLinkUserId,
    computation: (id, before) => (id ? String(id) : (before?.value ?? '')),
  });
  /**
   * Returning the present object for the same user means no change for the resource. After a
   * search for 42, an input of 42 from the address therefore loads nothing. While this is
   * undefined, the loader doesn't run.
   */
  private readonly asked = linkedSignal<number | null, { userId: number } | undefined>({
    source: this.deepLinkUserId,
    // The address also names users who were looked up here. They are loaded already.
    computation: (id, before) => (id && id !== before?.value?.userId ? { userId: id } : before?.value),
  });
  protected readonly health = resource({
    params: this.asked,
    loader: ({ params }) => this.api.getUserHealth(params.userId),
  });
  /**
   * The value of a resource throws if loading failed, so hasValue is asked first. A report without
   * a profile counts as none.
   */
  protected readonly report = computed(() => {
    const report = this.health.hasValue() ? this.health.value() : null;
    return report?.profile ? report : null;
  });
  protected readonly error = computed(() => {
    const failure = this.health.error();
    if (!failure) return null;
    return failureText(failure) ?? 'Failed to load data';
  });

  protected readonly sections = sections;
  protected readonly tones = tones;
  protected readonly metricCards = metricCards;
  protected readonly columns = {
    games: gameColumns,
    sessions: sessionColumns,
    queue: queueColumns,
    devices: deviceColumns,
    logins: loginColumns,
    levelUps: levelUpColumns,
  };

  protected diagnose(): void {
    // Reads leading digits, so '42x' looks up 42. Text without them is ignored, and the present
    // report stays.
    const userId = Number.parseInt(this.searchUserId(), 10);
    if (Number.isNaN(userId)) return;
    // A new object each time, so searching for the same user again reloads the report.
    this.asked.set({ userId });
    this.nameInAddress(userId);
  }

  protected scrollTo(id: string): void {
    const section = this.host.querySelector(`#${id}`);
    // Sections above may still be loading and push this one down. So the page keeps scrolling to it until the user does
    // something.
    const follow = new ResizeObserver(() => section?.scrollIntoView({ behavior: 'smooth' }));
    // The observer also reports once right after it starts, which causes the first scroll.
    follow.observe(this.host);
    // The first of these events ends the following. Listeners for the others remain until their
    // own event, when disconnecting again has no effect.
    for (const move of ['wheel', 'pointerdown', 'keydown']) {
      addEventListener(move, () => follow.disconnect(), { once: true });
    }
  }
}
