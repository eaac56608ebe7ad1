/*
 * Loads the state of the feature flags as soon as the panel is created, and turns a failed load
 * into a message. Which entries are unfolded is kept apart from the loaded data, by key, so a
 * reload leaves them as they are.
 */
import { JsonPipe } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  resource,
  signal,
  viewChild,
} from '@angular/core';
import { failureText } from '#app/core/net/clients/server-text';
import { FeatureApi } from '#app/core/net/endpoints/feature.api';
import type { FeatureSource } from '#app/core/net/endpoints/feature-records';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';
import { LauncherService } from '#app/shell/nav/launcher.service';

/**
 * Being a full record, it won't compile if a source is added to the type without a label here.
 */
const sourceLabels: Record<FeatureSource, string> = {
  saved: 'Saved on the org',
  forced: 'Forced on',
  sampled: 'Sampled (not saved)',
  blocked: 'Turned off',
  'rule-only': 'Rule match',
  off: 'Off',
};

/** Shows the state of every feature flag for the signed-in account, and the reason for it. */
@Component({
  selector: 'qlv-feature-debug-panel',
  imports: [FromUnixPipe, JsonPipe],
  templateUrl: './feature-debug-panel.component.html',
  styleUrl: './feature-debug-panel.component.scss',
})
export class FeatureDebugPanelComponent {
  private readonly api = inject(FeatureApi);
  protected readonly launcher = inject(LauncherService);
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');

  protected readonly sourceLabels = sourceLabels;
  protected readonly snapshot = resource({ loader: () => this.api.debugAll() });
  /**
   * Undefined as long as nothing failed; the fixed sentence stands in when the failure has no
   * text.
   */
  protected readonly error = computed(() => {
    const error = this.snapshot.error();
    return error && (failureText(error) ?? "Couldn't load feature state");
  });
  private readonly expanded = signal<ReadonlySet<string>>(new Set());

  constructor() {
    // The element exists only once the panel is rendered. `preventScroll` keeps the page behind
    // from jumping.
    afterNextRender(() => this.panel().nativeElement.focus({ preventScroll: true }));
  }

  protected isExpanded(key: string): boolean {
    return this.expanded().has(key);
  }

  /**
   * Makes a new set, because a signal wouldn't notice a change inside the old one.
   */
  protected toggle(key: string): void {
    const others = [...this.expanded()].filter((other) => other !== key);
    this.expanded.set(new Set(this.isExpanded(key) ? others : [...others, key]));
  }
}
