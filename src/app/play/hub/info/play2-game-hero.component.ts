import { Component, inject, input } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { ImageSetPipe } from '#app/play/hub/image-set.pipe';

/** The game's picture as a banner, with the pupil's avatar on its stage. */
@Component({
  selector: 'qlv-play2-game-hero',
  imports: [AvatarComponent, ImageSetPipe],
  template: `
    @if (!store.settings.declutter) {
      <div class="backdrop" [style.background-image]="img() | imageSet"></div>
    }
    <div class="banner" [class.sticky]="mobileDesign()" [class.still]="store.settings.disableHeroAnimation">
      <div class="pictures">
        <div [style.background-image]="img() | imageSet"></div>
        <div class="reflection" [style.background-image]="img() | imageSet"></div>
      </div>
      <qlv-avatar [url]="store.user?.image" [width]="height" [height]="height" [bg]="false" [border]="false" />
    </div>
  `,
  styleUrl: './play2-game-hero.component.scss',
  host: { '[style.--banner.px]': 'height' },
})
export class Play2GameHeroComponent {
  protected readonly store = inject(AppStore);
  /** Path of the picture. */
  readonly img = input.required<string>();
  readonly mobileDesign = input(false);

  /** Pixels. The choices of the game come first: the banner gets what they leave of the window. */
  protected readonly height = Math.round(Math.min(Math.max(window.innerHeight - 690, 84), window.innerHeight / 4));
}
