/*
 * Shows one resource as a tile and decides where a press on it leads. Click, Enter and space all
 * end in `open`, which reads the resource afresh and picks the phone app's way, the link or the
 * route. On the web, a link passes `webAddress` first and then `follow`, which puts opening and
 * logging in the order that the window needs. A failed log call is only written to the console,
 * while a refused link makes the action fail.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, timeout } from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import type { ResourceCard, ResourceServiceCode } from '#app/core/net/endpoints/resources/resource-card';
import { injectAsync } from '#app/core/platform/inject-async';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { action } from '#app/kit/state/action';

/**
 * Counts in characters, for the name and for the link separately.
 */
const longestLoggedText = 100;
/** Before a file takes the place of this page, its log record gets this long. */
const logPatienceMs = 3000;

/** The tile of a printable or a video. With neither link nor route, it leaves the click to its parent. */
@Component({
  selector: 'qlv-resource-card',
  imports: [DvIconComponent, ReasonDirective, TranslatePipe],
  template: `
    @let item = resource();
    <a
      #tile
      tabindex="0"
      rel="noopener"
      [class.disabled]="item.disabled"
      [attr.href]="href()"
      [attr.target]="href() ? '_blank' : null"
      [attr.role]="href() ? null : item.routerLink ? 'link' : 'button'"
      [attr.title]="item.displayTitle"
      [attr.aria-label]="item.displayTitle || item.desc || (item.title ?? '' | translate)"
      [attr.aria-disabled]="item.disabled || null"
      [attr.aria-busy]="open.busy() || null"
      [qlvReason]="item.disabled ? item.disabledTooltip : ''"
      (click)="$event.preventDefault(); open()"
      (keydown.enter)="$event.preventDefault(); tile.click()"
      (keydown.space)="$event.preventDefault(); tile.click()"
    >
      @if (item.img) {
        <img loading="lazy" [class.cropped]="store.isMobileBuild" [src]="item.img" [alt]="item.displayTitle ?? ''" />
      } @else {
        @if (item.icon) {
          <dv-icon [fontIcon]="item.icon" [size]="64" />
        }
        <span>{{ item.desc || item.displayTitle }}</span>
      }
    </a>
  `,
  styleUrl: './resource-card.component.scss',
})
export class ResourceCardComponent {
  protected readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly logApi = inject(LogApi);
  private readonly router = inject(Router);
  /**
   * Only the branch for the phone app awaits this service.
   */
  private readonly mobile = injectAsync(() =>
    import('#app/core/platform/phone/mobile.service').then((module) => module.MobileService),
  );

  readonly resource = input.required<ResourceCard>();
  readonly service = input<ResourceServiceCode>();
  /** Changes nothing: a tile's own address is the second link whenever there is one. */
  readonly useLink2 = input<boolean>();

  /**
   * The address that the browser knows for the tile, as for its context menu; a plain click is
   * prevented and goes through `open`, which reads `link`. With a route there is none, and an
   * empty address becomes null, so that the attribute is left out.
   */
  protected readonly href = computed(() => {
    const { link, link2, routerLink } = this.resource();
    return (!routerLink && (link2 || link)) || null;
  });

  /**
   * The order of the cases matters: a disabled tile does nothing anywhere, and on the web a link
   * goes before a route.
   */
  protected readonly open = action(async () => {
    const { disabled, link, filename, routerLink, queryParams } = this.resource();
    if (disabled) return;
    if (this.appInfo.appType === 'mobileApp') {
      if (link && filename) await (await this.mobile()).mobileDownload(filename, link);
      else if (link) window.open(webAddress(link), '_blank', 'noopener');
    } else if (link) {
      // The address is checked while the arguments are evaluated, so a refused one throws before a
      // window opens or a log call starts.
      await this.follow(webAddress(link), this.needsNewWindow(link));
    } else if (routerLink) {
      // Takes a single path as well as a list of segments: '/play' and ['/play'] both give
      // ['/play'].
      await this.router.navigate([routerLink].flat(), { queryParams });
    }
  });

  /**
   * Looks for "pdf" anywhere in the link, not just as its ending: '/pdf/list' gets a new window as
   * '/a.pdf' does.
   */
  private needsNewWindow(link: string): boolean {
    return !!this.resource().targetBlank || link.includes(environment.videoHostFragment) || link.includes('pdf');
  }

  /** A new window must open at once, or it is blocked as a pop-up; leaving this one would cut the log call off. */
  private async follow(address: string, inNewWindow: boolean): Promise<void> {
    // No `await` may come before this, here or on the way through `open`, as the browser ties the
    // window to the click.
    if (inNewWindow) window.open(address, '_blank', 'noopener');
    await this.log();
    if (!inNewWindow) window.open(address, '_self');
  }

  private async log(): Promise<void> {
    const { filename, title, link = '' } = this.resource();
    // An empty filename falls back to the title, and a missing title to an empty text.
    const name = (filename || title || '').slice(0, longestLoggedText);
    const call = this.logApi.file(name, link.slice(0, longestLoggedText), this.service());
    // Three endings let the caller go on: a first value, completion without one, which gives null
    // instead of an error, and an error or 3000 ms of silence, which goes to the console.
    await firstValueFrom(call.pipe(timeout(logPatienceMs)), { defaultValue: null }).catch((error: unknown) =>
      console.error('Failed to log resource click:', error),
    );
  }
}

/** Links come from the content service; one that would run as a script is refused. */
function webAddress(link: string): string {
  // A relative link takes the protocol of the page, so '/a.pdf' passes on an https page, while
  // 'javascript:' and 'data:' are refused. A link that can't be parsed throws as well.
  if (!/^https?:$/.test(new URL(link, document.baseURI).protocol)) throw new Error('The link is no web address');
  return link;
}
