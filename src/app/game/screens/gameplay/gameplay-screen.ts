import {
  afterNextRender,
  computed,
  DestroyRef,
  Directive,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  type Signal,
} from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { RunningGame } from '#app/game/engine/running/running-game';
import { keypadModeOf } from '#app/game/keypads/numpads/keypad-mode';
import { NumpadService, type UnitSize } from '#app/game/keypads/numpads/numpad.service';

/** What the play screens of phones and of larger windows share: the room of the answer unit, and its size in it. */
@Directive()
export abstract class GameplayScreen {
  protected readonly store = inject(AppStore);
  protected readonly numpad = inject(NumpadService);

  readonly game = input.required<RunningGame>();
  readonly gamemode = input.required<GameModeSettings>();
  readonly showSettingsBtn = input(true);
  readonly showInvert = input(true);

  readonly goBack = output();
  readonly endGameManually = output();

  protected abstract readonly container: Signal<ElementRef<HTMLElement>>;
  private readonly room = signal<UnitSize | null>(null);
  protected readonly keypadMode = computed(() => keypadModeOf(this.gamemode().slug));

  /** None until the room is known. */
  protected readonly unitSize = computed((): UnitSize | null => {
    const room = this.room();
    if (!room) return null;
    const [height, width] = room;
    return height ? this.fit(height, width) : [innerHeight * 0.5, innerHeight * 0.4];
  });

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const element = this.container().nativeElement;
      const measure = () => {
        const [height, width] = this.room() ?? [];
        const { clientHeight, clientWidth } = element;
        if (height !== clientHeight || width !== clientWidth) this.room.set([clientHeight, clientWidth]);
      };
      measure();
      const observer = new ResizeObserver(measure);
      observer.observe(element);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }

  protected abstract fit(height: number, width: number): UnitSize;
}
