import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  Directive,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  type Resource,
  type ResourceSnapshot,
  TemplateRef,
  untracked,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { UnsavedChanges } from './unsaved-changes';

type Phase = 'idle' | 'waiting' | 'failed' | 'loaded';

interface View {
  readonly phase: Phase;
  /** What the template shows, if it is there. */
  readonly shown?: { readonly value: unknown };
}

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
 * The value stays during a `reload()`; new parameters take it away. If a reload fails while something is typed there,
 * the value stays as well. An idle resource shows nothing.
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
    @if (view().shown; as shown) {
      <ng-container *ngTemplateOutlet="content().template; context: { $implicit: shown.value }" />
      @if (resource().isLoading()) {
        <div class="reloading late" role="progressbar" [attr.aria-label]="'COMMON.loading' | translate"></div>
      }
    } @else if (view().phase === 'waiting') {
      <qlv-loading class="late" [sm]="small()">{{ waitingText() }}</qlv-loading>
    }
    @if (view().phase === 'failed') {
      <div class="failed">
        <p role="alert">{{ (network.online ? 'failure.notLoaded' : 'failure.notLoadedOffline') | translate }}</p>
        <button matButton="filled" type="button" (click)="resource().reload()">
          {{ 'COMMON.tryAgain' | translate }}
        </button>
      </div>
    }
  `,
  styleUrl: './loaded.component.scss',
})
export class LoadedComponent {
  protected readonly network = inject(NetworkStatusService);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<Element>>(ElementRef).nativeElement;

  /** Shows a small sign of waiting, for a part of a screen. */
  readonly small = input(false);
  /** Text below the sign of waiting. */
  readonly waitingText = input('');

  protected readonly content = contentChild.required<LoadedValueDirective<unknown>>(LoadedValueDirective, {
    descendants: false,
  });
  protected readonly resource = computed(() => this.content().of());
  protected readonly view = linkedSignal<ResourceSnapshot<unknown>, View>({
    source: () => this.resource().snapshot(),
    computation: (now, before) => {
      const phase = phaseOf(now, before?.value.phase);
      if (now.status !== 'error' && phase === 'loaded') return { phase, shown: { value: now.value } };
      const isReload = now.status === 'error' || now.status === 'reloading';
      return { phase, shown: isReload && this.isTypedIn() ? before?.value.shown : undefined };
    },
  });

  private isTypedIn(): boolean {
    return untracked(() => this.injector.get(UnsavedChanges).isAnyIn(this.host, { saving: true }));
  }
}

function phaseOf(now: ResourceSnapshot<unknown>, before?: Phase): Phase {
  if (now.status === 'idle') return 'idle';
  if (now.status === 'error') return 'failed';
  if (now.status === 'loading') return 'waiting';
  if (now.status !== 'reloading') return 'loaded';
  // After a failure, a reload has no value but the default one
  return now.value === undefined || (before && before !== 'loaded') ? 'waiting' : 'loaded';
}

export const Loaded = [LoadedComponent, LoadedValueDirective] as const;
