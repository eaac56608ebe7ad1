/*
 * Shows the logo picture and plays a sound once it has loaded. The load event calls the function
 * that injectLateSound made, which waits for an idle moment before it fetches the audio service,
 * so the picture never waits for the sound. An error event sets isMissing instead, which hides the
 * picture by visibility and so leaves it in the layout.
 */
import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { injectLateSound } from './late-sound';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';

/** The product's logo; it greets with a sound. */
@Component({
  selector: 'qlv-logo',
  imports: [LoadExternallyPipe, TranslatePipe],
  template: `
    <img
      [alt]="'COMMON.logo' | translate"
      width="738"
      height="402"
      [class]="imgClass()"
      [class.missing]="isMissing()"
      [src]="logo | loadExternally"
      (load)="playSound()"
      (error)="isMissing.set(true)"
    />
  `,
  styles: `
    img {
      display: block;
      object-fit: contain;
      max-block-size: min(18rem, 28vh);
      max-inline-size: min(24rem, 80vw);
    }
    .missing {
      visibility: hidden;
    }
    @media (width < 600px) {
      img {
        max-block-size: min(12rem, 15vh);
        max-inline-size: 16rem;
      }
    }
    @media (height <= 720px) {
      img {
        max-block-size: 8rem;
        max-inline-size: 14rem;
      }
    }
    @media (height < 500px) {
      img {
        max-block-size: 4.5rem;
      }
    }
  `,
})
export class LogoComponent {
  readonly imgClass = input('');
  /**
   * Read once, when the component is made, so appInfo must be filled by then; a later change of it
   * doesn't alter the path.
   */
  protected readonly logo = `/assets/logo/${inject(AppStore).appInfo.logo.main}`;
  /** Whether the picture can't be had, as after signing in without a connection. */
  protected readonly isMissing = signal(false);
  protected readonly playSound = injectLateSound('vorlIntro');
}
