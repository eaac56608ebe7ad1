import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  Directive,
  inject,
  input,
  linkedSignal,
  type Resource,
  type ResourceSnapshot,
  TemplateRef,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';

type Phase = 'idle' | 'waiting' | 'failed' | 'loaded';

/**
 * Names the resource whose value the template shows. It stands on the template, since only there it can give `let-…`
 * its type.
 */
// eslint-disable-next-line @angular-eslint/directive-selector -- it means something inside qlv-loaded only
@Directive({ selector: 'ng-template[of]' })
export class LoadedValueDirective<T> {
  readonly of = input.required<Resource<T> & { reload(): boolean }>();
  readonly template = inject(TemplateRef);

  static ngTemplateContextGuard<T>(
    _directive: LoadedValueDirective<T>,
    _context: unknown,
  ): _context is { $implicit: Exclude<T, undefined> } {
    return true;
  }
}

/**
 * Shows what a `resource()` has loaded; until then that it is waiting, or that it failed, with a way to try again.
 * The value stays during a `reload()`; new parameters take it away. An idle resource shows nothing.
 *
 * ```html
 * <qlv-loaded>
 *   <ng-template [of]="laps" let-laps>…</ng-template>
 * </qlv-loaded>
 * ```
 * Import `Loaded`.
 */
@Component({
  selector: 'qlv-loaded',
  imports: [LoadingComponent, MatButton, NgTemplateOutlet, TranslatePipe],
  template: `
    @switch (phase()) {
      @case ('loaded') {
        <ng-container *ngTemplateOutlet="content().template; context: { $implicit: resource().value() }" />
        @if (resource().isLoading()) {
          <div class="reloading late" role="progressbar" [attr.aria-label]="'COMMON.loading' | translate"></div>
        }
      }
      @case ('waiting') {
        <qlv-loading class="late" [sm]="small()">{{ waitingText() }}</qlv-loading>
      }
      @case ('failed') {
        <div class="failed">
          <p role="alert">{{ (network.online ? 'failure.notLoaded' : 'failure.notLoadedOffline') | translate }}</p>
          <button matButton="filled" type="button" (click)="resource().reload()">
            {{ 'COMMON.tryAgain' | translate }}
          </button>
        </div>
      }
    }
  `,
  styleUrl: './loaded.component.scss',
})
export class LoadedComponent {
  protected readonly network = inject(NetworkStatusService);

  /** Shows a small sign of waiting, for a part of a screen. */
  readonly small = input(false);
  /** Text below the sign of waiting. */
  readonly waitingText = input('');

  protected readonly content = contentChild.required<LoadedValueDirective<unknown>>(LoadedValueDirective, {
    descendants: false,
  });
  protected readonly resource = computed(() => this.content().of());
  protected readonly phase = linkedSignal<ResourceSnapshot<unknown>, Phase>({
    source: () => this.resource().snapshot(),
    computation: (now, before) => {
      if (now.status === 'idle') return 'idle';
      if (now.status === 'error') return 'failed';
      if (now.status === 'loading') return 'waiting';
      if (now.status !== 'reloading') return 'loaded';
      // After a failure, a reload has no value but the default one
      return now.value === undefined || (before && before.value !== 'loaded') ? 'waiting' : 'loaded';
    },
  });
}

export const Loaded = [LoadedComponent, LoadedValueDirective] as const;
