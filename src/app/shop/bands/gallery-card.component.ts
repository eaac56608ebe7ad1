/*
 * Draws one person of a gallery as a card with name, picture and, if wanted, status, speed and
 * coins. What it shows about the person comes from the entry. The store adds what depends on the
 * viewer: the mark on their own card, the link to the settings if their account is anonymised, and
 * the size of the picture.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { BandMemberStats } from '#app/core/domain/band-record';
import { AppStore } from '#app/core/state/app.store';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';
import { VorlstatusPipe } from '#app/kit/pipes/vorlstatus.pipe';

/** A member in the gallery. In a family's account, every field but the id may be missing. */
export type GalleryEntry = Pick<BandMemberStats, 'id'> & Partial<BandMemberStats>;

/**
 * Entries may lack fields, so the template fills gaps itself: missing coins count as 0, and the
 * unit after the speed appears only if there is a speed.
 */
@Component({
  selector: 'qlv-gallery-card',
  imports: [
    AvatarComponent,
    CoinsPipe,
    DvIconComponent,
    RouterLink,
    TranslateHtmlPipe,
    TranslatePipe,
    VorlspeedPipe,
    VorlstatusPipe,
  ],
  template: `
    @let shown = entry();
    <h2 [title]="shown.name">{{ shown.name }}</h2>
    @if (own() && store.user?.qlvo?.anonymise) {
      <a
        class="unhide"
        routerLink="/user/account/details"
        [queryParams]="{ t: 'settings' }"
        [innerHTML]="'userPage.charts.anonymousShortTooltip' | translateHtml"
      ></a>
    }
    <div class="picture">
      <qlv-avatar [url]="shown.image" [width]="side()" [height]="side()" [border]="false" />
    </div>
    @if (figures()) {
      <p class="status">
        {{ 'COMMON.speedStatuses' | translate: { status: speed() | vorlstatus: null : shown.vorl_status ?? null } }}
      </p>
      <p class="figures">
        <span>
          <dv-icon svgIcon="speedo" [size]="18" />
          <span class="sr-only">{{ 'bandPage.speed' | translate }}</span>
          <b>{{ speed() | vorlspeed }}</b>
          @if (speed()) {
            {{ 'COMMON.s/q' | translate }}
          }
        </span>
        <span>
          <dv-icon svgIcon="coin" [size]="18" />
          <span class="sr-only">{{ 'bandPage.totalCoins' | translate }}</span>
          {{ shown.total_coins ?? 0 | coins }}
        </span>
      </p>
    }
  `,
  styleUrl: './gallery-card.component.scss',
  host: { class: 'paper', '[class.own]': 'own()' },
})
export class GalleryCardComponent {
  protected readonly store = inject(AppStore);

  /**
   * Reading a required input before it is set throws, so the values below are computed and read it
   * only when the template asks.
   */
  readonly entry = input.required<GalleryEntry>();
  /** Shows status, speed and coins below the picture. */
  readonly figures = input(true);

  /**
   * Ids are compared as numbers, so 7 and "7" match. With nobody signed in the right side is NaN,
   * which equals nothing, and no card is marked.
   */
  protected readonly own = computed(() => Number(this.entry().id) === Number(this.store.user?.id));
  /**
   * Turns "2.50" into 2.5. A missing speed, 0 and "-" all become null.
   */
  protected readonly speed = computed(() => Number(this.entry().average_time) || null);
  /** Width and height of the picture in pixels. */
  protected readonly side = computed(() => (this.store.settings.hugeFont ? 380 : 200));
}
