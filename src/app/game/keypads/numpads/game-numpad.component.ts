import { Component, computed, ElementRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import { PlayService } from '#app/game/engine/play.service';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';
import { Numpad } from './numpad';
import { drawPad } from './pad-drawing';

/** The number pad of computers and tablets. */
@Component({
  selector: 'qlv-game-numpad',
  imports: [TranslatePipe],
  templateUrl: './numpad.html',
  styleUrl: './numpad.scss',
  hostDirectives: [PanelLookDirective],
})
export class GameNumpadComponent extends Numpad {
  private readonly store = inject(AppStore);
  private readonly play = inject(PlayService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly isMacOrSafari = inject(MobileService).isMacOrSafari();

  protected readonly drawing = drawPad({
    width: 604.98,
    height: 514.88,
    columns: [23.49, 215.5, 407.5],
    rows: [13.35, 136.96, 260.56, 384.17],
    key: { width: 175.09, height: 108.12, radius: 8.51 },
  });
  /** The reading font stands at another height than the usual one, and on a Mac and in Safari at yet another. */
  protected override readonly labelShift = computed(() => {
    const { lexieFont, hugeFont } = this.store.settings;
    if (!lexieFont) return 0;
    if (this.isMacOrSafari) return hugeFont ? 10 : 4;
    return hugeFont ? -2 : 0;
  });
  /** Whether a key has been pressed in this game, here or on the keyboard. */
  private started = false;

  protected override typed(event: KeyboardEvent): void {
    this.started = true;
    super.typed(event);
  }

  protected override tap(digit: number): boolean {
    const taken = super.tap(digit);
    // A browser that has refused to play the music allows it once the pupil has tapped. After a key of the keyboard,
    // taps no longer start it.
    if (taken && !this.started) {
      this.started = true;
      if (this.store.settings.enableMusic) this.play.startMusicIfNeeded();
    }
    return taken;
  }

  protected override submit(): boolean {
    const submitted = super.submit();
    // With the focus still on a digit of the pad, the next Enter would press that digit.
    if (submitted) this.host.closest<HTMLElement>('[role=application]')?.focus({ preventScroll: true });
    return submitted;
  }
}
