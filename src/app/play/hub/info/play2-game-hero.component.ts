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
      @if (avatarSide > 0) {
        <qlv-avatar
          [url]="store.user?.image"
          [width]="avatarSide"
          [height]="avatarSide"
          [bg]="false"
          [border]="false"
        />
      }
    </div>
  `,
  styleUrl: './play2-game-hero.component.scss',
})
export class Play2GameHeroComponent {
  protected readonly store = inject(AppStore);
  /** Path of the picture. */
  readonly img = input.required<string>();
  readonly mobileDesign = input(false);

  /** Pixels. */
  protected readonly avatarSide = Math.round(window.innerHeight / 3 - 50);
}
