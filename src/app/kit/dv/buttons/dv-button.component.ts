import { afterNextRender, booleanAttribute, Component, input, output, signal } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';

/** The main button of the `dv` controls. While it is loading it shows that, and takes no clicks. */
@Component({
  selector: 'dv-button',
  imports: [MatProgressSpinner, TranslatePipe],
  template: `
    <button
      class="dv-button {{ variant() }}"
      [class.btn-active]="isActive()"
      [class.btn-darker]="darker()"
      [class.full]="fullWidth()"
      [class.dv-transitions-ready]="rendered()"
      [style.block-size.px]="height()"
      [style.min-block-size.px]="height()"
      [type]="type()"
      [disabled]="disabled() || loading()"
      [attr.aria-label]="ariaLabel() || text()"
      [attr.aria-busy]="loading() || null"
      [attr.data-cy]="dataCy()"
      (click)="onClick.emit($event)"
    >
      @if (loading()) {
        <!-- Material's spinner can take the focus, which nothing inside a button may. -->
        <mat-progress-spinner mode="indeterminate" [diameter]="20" [attr.tabindex]="null" aria-hidden="true" />
        <span class="sr-only">{{ 'COMMON.loading' | translate }}</span>
      } @else {
        <ng-content select="[leftIcon]" />
        @if (text()) {
          <span class="label">{{ text() }}</span>
        }
        <ng-content select="[rightIcon]" />
        <ng-content />
      }
    </button>
  `,
  styles: `
    :host {
      display: inline-block;
    }
    :host(.full) {
      display: block;
      inline-size: 100%;
    }
    .full {
      inline-size: 100%;
    }
    mat-progress-spinner {
      --mat-progress-spinner-active-indicator-color: currentcolor;
    }
  `,
  // Without this, a router link on the element would make it a second stop of the Tab key.
  host: { '[class.full]': 'fullWidth()', '[attr.tabindex]': 'null' },
})
export class DvButtonComponent {
  /** Pixels; 44 without it. */
  readonly height = input<number>();
  /** "primary", "primary-student", "secondary", "inverse" (on dark grounds), "info" or "icon". */
  readonly variant = input('primary');
  readonly text = input<string>();
  readonly disabled = input(false);
  readonly isActive = input(false);
  readonly darker = input(false);
  readonly ariaLabel = input<string>();
  /** For a router link that the screen puts on this element; the button itself never navigates. */
  readonly routerLink = input<string | readonly unknown[] | null>();
  readonly fullWidth = input(false, { transform: booleanAttribute });
  readonly loading = input(false);
  readonly type = input<'button' | 'submit' | 'reset'>('button');
  /** Name by which tests can find the button. */
  readonly dataCy = input<string>();

  readonly onClick = output<MouseEvent>();

  /** Whether the button has been drawn: until then its look changes without a transition. */
  protected readonly rendered = signal(false);

  constructor() {
    afterNextRender(() => this.rendered.set(true));
  }
}
