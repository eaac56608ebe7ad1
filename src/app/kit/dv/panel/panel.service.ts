import {
  ApplicationRef,
  type ComponentRef,
  createComponent,
  EnvironmentInjector,
  inject,
  Service,
  signal,
  type Type,
} from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { DvPanelContainerComponent } from './dv-panel-container.component';
import { type PanelHandle, type PanelOptions, PanelPosition, type PanelState } from './panel';

const closed: PanelState = { open: false, position: PanelPosition.Right, width: '0px', isFullscreen: false };

/** How long the panel slides; its style sheet says the same. */
const slideMs = 300;

/** Opens a panel at an edge of the window, one at a time, and closes it when the user moves on. */
@Service()
export class PanelService {
  private readonly app = inject(ApplicationRef);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly router = inject(Router);

  private readonly state = signal(closed);
  readonly panelState = this.state.asReadonly();
  /** Each change of it, the closing too. No screen listens yet. */
  readonly panelOpen$ = new Subject<PanelState>();

  private container: ComponentRef<DvPanelContainerComponent> | undefined;
  private address = this.router.url;

  constructor() {
    this.router.events.subscribe((event) => {
      if (!(event instanceof NavigationEnd) || this.router.url === this.address) return;
      this.address = this.router.url;
      this.close();
    });
  }

  /** @param force makes the panel anew even when it already shows this component */
  open<Data extends object>(
    component: Type<unknown>,
    data: Data,
    options: PanelOptions = {},
    force = false,
  ): PanelHandle<Data> {
    const handle = { close: () => this.close(), data };
    if (!force && this.update(component, data)) return handle;
    this.close();

    const container = createComponent(DvPanelContainerComponent, { environmentInjector: this.environmentInjector });
    this.container = container;
    const panel = container.instance;
    const width = options.width || '400px';
    const position = options.position ?? PanelPosition.Right;
    panel.contentComponent = component;
    panel.contentData = data;
    panel.panelWidth.set(width);
    panel.panelPosition.set(position);
    panel.showBackdrop.set(options.showBackdrop !== false);
    panel.showFullscreenButton.set(options.showFullscreenButton !== false);
    panel.autoFullWidthBreakpoint.set(options.autoFullWidthBreakpoint ?? 0);
    panel.setCloseCallback(() => this.close());
    panel.fullscreenChanged.subscribe((isFullscreen) => this.publish({ open: true, position, width, isFullscreen }));

    document.body.append(container.location.nativeElement);
    this.app.attachView(container.hostView);
    container.changeDetectorRef.detectChanges();
    return handle;
  }

  /** @returns whether the open panel shows this component, and so took the data */
  update(component: Type<unknown>, data: object): boolean {
    if (this.container?.instance.contentComponent !== component) return false;
    this.container.instance.updateContent(data);
    return true;
  }

  close(): void {
    const container = this.container;
    if (!container) return;
    this.container = undefined;
    this.slideOut(container.location.nativeElement);
    this.app.detachView(container.hostView);
    container.destroy();
    this.publish(closed);
  }

  /** Lets a copy of the panel's element slide away, while the panel itself is gone at once. */
  private slideOut(element: HTMLElement): void {
    if (window.matchMedia?.('(prefers-reduced-motion: reduce)').matches !== false) return;
    const picture = element.cloneNode(true) as HTMLElement;
    picture.classList.add('leaving');
    picture.inert = true;
    document.body.append(picture);
    setTimeout(() => picture.remove(), slideMs);
  }

  private publish(state: PanelState): void {
    this.state.set(state);
    this.panelOpen$.next(state);
  }
}
