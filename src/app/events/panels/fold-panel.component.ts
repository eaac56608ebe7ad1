/*
 * Draws a header that is one large toggle button, with the host's own header content projected
 * into it, and a body below. The panel doesn't open itself: a press only emits toggled, and the
 * host has to answer by changing open. After the first opening the body stays in the page and is
 * merely hidden, so what was typed there outlasts closing.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, linkedSignal, output, type TemplateRef } from '@angular/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { KeepsPlaceDirective } from '#app/kit/presses/keeps-place.directive';

/**
 * A panel that opens and closes. Unlike others, it can have buttons in its header. Its content, a template, is made
 * when the panel first opens, and is then kept.
 */
@Component({
  selector: 'qlv-fold-panel',
  imports: [DvIconComponent, KeepsPlaceDirective, NgTemplateOutlet],
  template: `
    <div class="head">
      <ng-content />
      <button
        type="button"
        class="toggle"
        qlvKeepsPlace
        [attr.aria-label]="name()"
        [attr.aria-expanded]="open()"
        (click)="toggled.emit()"
      >
        <dv-icon [fontIcon]="open() ? 'expand_less' : 'expand_more'" />
      </button>
    </div>
    @if (wasOpen()) {
      <div class="body" [hidden]="!open()"><ng-container *ngTemplateOutlet="body()" /></div>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: 0;
    }
    .head {
      position: relative;
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-2) var(--space-4);
      min-block-size: 80px;
      padding-block: var(--space-3);
      padding-inline: var(--space-4) var(--space-8);
      overflow-wrap: anywhere;
    }
    /* The whole header is the button; positioned controls lie above it. */
    .toggle {
      position: absolute;
      inset: 0;
      display: flex;
      align-items: center;
      justify-content: end;
      inline-size: 100%;
      padding-inline: var(--space-4);
      border: 0;
      border-radius: var(--radius-lg);
      background: none;
      color: inherit;
      cursor: pointer;
    }
    .body {
      padding: var(--space-3) min(var(--space-4), 2vw) var(--space-4);
      border-block-start: 1px solid var(--line);
    }
  `,
  host: { class: 'paper', role: 'group', '[attr.aria-label]': 'name()' },
})
export class FoldPanelComponent {
  /**
   * Labels both the group and its toggle, whose icon alone would give screen readers no useful
   * name.
   */
  readonly name = input.required<string>();
  readonly open = input(false);
  readonly toggled = output<void>();

  /**
   * The host must supply a template marked #body. The query is required, so without one the first
   * opening throws.
   */
  protected readonly body = contentChild.required<TemplateRef<unknown>>('body');
  protected readonly wasOpen = linkedSignal<boolean, boolean>({
    source: this.open,
    // Once true, it stays true: open going false, true, false gives false, true, true. At the
    // first run there is no earlier value, so open alone decides.
    computation: (open, before) => open || !!before?.value,
  });
}
