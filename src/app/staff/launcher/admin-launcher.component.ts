import { Component, computed, effect, ElementRef, inject, untracked, viewChild } from '@angular/core';
import { AdminService } from '#app/core/platform/admin.service';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LauncherService } from '#app/shell/nav/launcher.service';
import { FeatureDebugPanelComponent } from './feature-debug-panel.component';

/**
 * The staff's floating button and its menu of tools. It lies over every page while the hidden controls are switched on.
 */
@Component({
  selector: 'qlv-admin-launcher',
  imports: [DvIconComponent, FeatureDebugPanelComponent],
  template: `
    @if (visible()) {
      <button
        #button
        type="button"
        class="launcher"
        aria-haspopup="menu"
        aria-label="Admin tools"
        title="Admin tools"
        [attr.aria-expanded]="anyOpen()"
        (click)="$event.stopPropagation(); onLauncherClick()"
      >
        <dv-icon fontIcon="settings" />
      </button>
      @if (service.menuOpen()) {
        <div class="menu">
          <h2>Admin tools</h2>
          <div role="menu" aria-label="Admin tools menu">
            @for (tool of service.tools; track tool.key) {
              <button
                type="button"
                role="menuitem"
                [attr.aria-current]="service.isToolOpen(tool.key) || null"
                (click)="$event.stopPropagation(); onSelect(tool.key)"
              >
                <strong>{{ tool.label }}</strong>
                @if (tool.description) {
                  <small>{{ tool.description }}</small>
                }
              </button>
            }
          </div>
        </div>
      }
      @if (service.featureDebugOpen()) {
        <qlv-feature-debug-panel />
      }
    }
  `,
  styleUrl: './admin-launcher.component.scss',
  host: { '(document:keydown.escape)': 'onEscape()', '(document:click)': 'onDocumentClick($event)' },
})
export class AdminLauncherComponent {
  protected readonly service = inject(LauncherService);
  private readonly admin = inject(AdminService);
  private readonly store = inject(AppStore);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly button = viewChild<ElementRef<HTMLElement>>('button');

  protected readonly visible = computed(() => this.admin.enabled() && this.store.isAdmin);
  protected readonly anyOpen = computed(() => this.service.menuOpen() || this.service.openTool() !== null);

  constructor() {
    effect(() => {
      if (!this.visible()) untracked(() => this.service.closeAll());
    });
    // When the menu or a tool closes, the element with the focus is gone: the button takes the focus.
    effect(() => {
      if (!this.anyOpen() && this.host.contains(document.activeElement)) this.button()?.nativeElement.focus();
    });
  }

  protected onLauncherClick(): void {
    if (this.anyOpen()) this.service.closeAll();
    else this.service.openMenu();
  }

  protected onSelect(key: string): void {
    this.service.selectTool(key);
  }

  protected onEscape(): void {
    if (this.visible()) this.service.closeAll();
  }

  /**
   * Closes the menu after a click elsewhere. The clicked element may be gone from the page by now, so the event's own
   * path decides.
   */
  protected onDocumentClick(event: Event): void {
    if (this.visible() && this.anyOpen() && !event.composedPath().includes(this.host)) this.service.closeAll();
  }
}
