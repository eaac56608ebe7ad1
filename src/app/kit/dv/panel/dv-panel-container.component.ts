/*
 * Draws a panel and creates inside it a component whose class is known only at run time.
 * `PanelService` sets the fields, the signals and the close callback before the first change
 * detection, and after the first render `fill()` makes the content from them. From then on the
 * content acts on the panel through `panelContext`, and new data reaches it through
 * `updateContent()`. The container doesn't remove itself: `close()` just calls the callback, and
 * the service destroys it.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  type ComponentRef,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  output,
  signal,
  type TemplateRef,
  type Type,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvTooltipDirective } from '#app/kit/dv/dv-tooltip.directive';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { type PanelContent, type PanelContext, PanelPosition } from './panel';

/** The panel itself; `PanelService` makes and fills it. */
@Component({
  selector: 'dv-panel-container',
  imports: [DvIconButtonComponent, DvTooltipDirective, NgTemplateOutlet, TranslatePipe],
  templateUrl: './dv-panel-container.component.html',
  styleUrl: './dv-panel-container.component.scss',
  host: { '(window:resize)': 'windowWidth.set(readWidth())', '(document:keydown.escape)': 'escape($event)' },
})
export class DvPanelContainerComponent implements PanelContext {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Read once, by `fill()`, so a later change draws nothing new. `PanelService.update()` also
   * compares it to tell whether the open panel already shows a component.
   */
  contentComponent!: Type<unknown>;
  contentData: object = {};
  readonly panelWidth = signal('400px');
  readonly panelPosition = signal(PanelPosition.Right);
  readonly showBackdrop = signal(true);
  readonly showFullscreenButton = signal(true);
  readonly autoFullWidthBreakpoint = signal(0);

  readonly fullscreenChanged = output<boolean>();

  private readonly userFullscreen = signal(false);
  private readonly loading = signal(false);
  /**
   * Holds only the user's own choice. A panel that fills the window because of the breakpoint
   * leaves this false, while `fullscreenChanged` reports both cases.
   */
  readonly isFullscreen = this.userFullscreen.asReadonly();
  readonly isLoading = this.loading.asReadonly();

  protected readonly header = signal<TemplateRef<unknown> | null>(null);
  protected readonly footer = signal<TemplateRef<unknown> | null>(null);
  protected readonly windowWidth = signal(this.readWidth());
  /**
   * With a breakpoint of 768, a window of 768 pixels is filled and one of 769 is not; 0 turns this
   * off.
   */
  protected readonly autoFullWidth = computed(
    () => this.autoFullWidthBreakpoint() > 0 && this.windowWidth() <= this.autoFullWidthBreakpoint(),
  );
  private readonly fills = computed(() => this.userFullscreen() || this.autoFullWidth());
  protected readonly width = computed(() => (this.fills() ? '100%' : this.panelWidth()));

  private readonly body = viewChild.required('body', { read: ViewContainerRef });
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private content: ComponentRef<unknown> | undefined;
  private closeCallback: () => void = () => undefined;

  constructor() {
    // Has to be read before the first render moves the focus into the panel, so that it can go
    // back there on destroy.
    const focused = document.activeElement as HTMLElement | null;
    // First runs in the change detection that the service starts after subscribing, so the opening
    // is reported too; later only when the computed value changes.
    effect(() => this.fullscreenChanged.emit(this.fills()));
    // The required queries for `body` and `panel` throw if they are read before the first render.
    afterNextRender(() => {
      this.fill();
      this.panel().nativeElement.focus({ preventScroll: true });
    });
    const wheel = (event: WheelEvent) => this.keepWheel(event);
    // `preventDefault()` in `keepWheel` works only if the listener is not passive.
    this.host.addEventListener('wheel', wheel, { passive: false });
    inject(DestroyRef).onDestroy(() => focused?.focus({ preventScroll: true }));
  }

  setCloseCallback(close: () => void): void {
    this.closeCallback = close;
  }
  close(): void {
    this.closeCallback();
  }
  toggleFullscreen(): void {
    this.userFullscreen.update((full) => !full);
  }
  setLoading(loading: boolean): void {
    this.loading.set(loading);
  }
  addHeaderContent(template: TemplateRef<unknown>): void {
    this.header.set(template);
  }
  addFooterContent(template: TemplateRef<unknown>): void {
    this.footer.set(template);
  }

  /**
   * Changes only the inputs that are named: `{ a: 1 }` updated with `{ b: 2 }` before the first
   * draw becomes `{ a: 1, b: 2 }`. Null or undefined data changes no input.
   */
  updateContent(data: object | null | undefined): void {
    // The content is made when the panel is first drawn, and then gets what has come until then.
    if (!this.content) this.contentData = { ...this.contentData, ...data };
    for (const [name, value] of Object.entries(data ?? {})) this.content?.setInput(name, value);
    this.content?.changeDetectorRef.detectChanges();
  }

  /**
   * The order matters. Inputs and `panelContext` are set before the first change detection, so
   * that `ngOnInit` finds them, though the constructor can't. `onPanelInit` comes after it, when
   * the content's own view queries have results and its templates can be handed to
   * `addHeaderContent` or `addFooterContent`.
   */
  private fill(): void {
    this.content = this.body().createComponent(this.contentComponent);
    const instance = this.content.instance as PanelContent;
    for (const [name, value] of Object.entries(this.contentData)) this.content.setInput(name, value);
    instance.panelContext = this;
    this.content.changeDetectorRef.detectChanges();
    instance.onPanelInit?.();
  }

  /** Closes on Escape, unless the key was meant for what lies over the panel, such as a menu or a dialog. */
  protected escape(event: Event): void {
    const target = event.target as Node;
    // After a press by mouse on something that has gone, the focus is nowhere.
    const isNowhere = target === document.body && !document.querySelector('.cdk-overlay-backdrop');
    // An element inside the panel can keep Escape for itself by calling `preventDefault()` on the
    // event.
    if ((isNowhere || this.host.contains(target)) && !event.defaultPrevented) this.close();
  }

  /** Keeps the page behind from scrolling while the pointer is over the panel. */
  private keepWheel(event: WheelEvent): void {
    const panel = this.panel().nativeElement;
    let element = event.target as HTMLElement | null;
    if (!element || !panel.contains(element)) return;
    event.stopPropagation();
    // Climbs from the element under the pointer up to the panel itself and leaves the event to the
    // browser as soon as one of them can scroll. Content of 900px in a box of 600px counts;
    // content of 600px in it doesn't, even with `overflow-y: auto`. If none can scroll, the event
    // is cancelled.
    while (element) {
      const scrolls = ['auto', 'scroll'].includes(getComputedStyle(element).overflowY);
      if (scrolls && element.scrollHeight > element.clientHeight) return;
      element = element === panel ? null : element.parentElement;
    }
    event.preventDefault();
  }

  protected readWidth(): number {
    return window.innerWidth;
  }
}
