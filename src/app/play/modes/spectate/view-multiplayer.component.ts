/*
 * Joins two sources on one screen: a locally set up game, which supplies the stages, countdown and
 * music, and the live stage, which supplies the players. Both are turned into signals as the
 * fields are initialised, and the players become ranked rows whose sizes follow from the measured
 * list. Without a live stage there is no game either: the streams fall back to EMPTY and the
 * constructor leaves for the mode's home page. While the game is shown, the page changes the
 * shared store's layout flags, and puts them back when it is destroyed.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatTooltip } from '@angular/material/tooltip';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, EMPTY, filter, map, share, takeUntil } from 'rxjs';
import { OrgService } from '#app/core/domain/org.service';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { AppStore } from '#app/core/state/app.store';
import { AudioService } from '#app/game/engine/audio/audio.service';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { PlayService } from '#app/game/engine/play.service';
import { ResultScoresComponent } from '#app/game/screens/score-bars/result-scores.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { takeLiveStage } from '#app/play/modes/live/stages/live-stage';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { barLayout, boardRows } from './spectate-board';
import { SpectateCountdownComponent } from './spectate-countdown.component';

/** A live game for the classroom's board: its clock, and everybody's score as it grows. Nobody answers here. */
@Component({
  selector: 'qlv-view-multiplayer',
  imports: [
    DvIconComponent,
    LoadExternallyPipe,
    MatTooltip,
    ResultScoresComponent,
    SpectateCountdownComponent,
    TranslatePipe,
  ],
  templateUrl: './view-multiplayer.component.html',
  styleUrl: './view-multiplayer.component.scss',
})
export class ViewMultiplayerComponent {
  protected readonly store = inject(AppStore);
  private readonly audio = inject(AudioService);
  private readonly router = inject(Router);

  /**
   * Any mode other than "festival" counts as arena. It is read once, from the snapshot.
   */
  protected readonly gameMode = inject(ActivatedRoute).snapshot.params['mode'] === 'festival' ? 'festival' : 'arena';
  private readonly liveStage = takeLiveStage();
  /** A game that nobody plays: it runs for its clock and its music alone. */
  private readonly game =
    this.liveStage &&
    inject(PlayService).setupGame(
      inject(GameMakerService).createMultiplayerGame(this.gameMode, this.liveStage, { spectate: true }),
    );
  private readonly stage$ = this.game?.stage$.pipe(map(({ stage }) => stage)) ?? EMPTY;

  /**
   * Must stay above `rows`: toSignal subscribes at once, and the filter there may read this signal
   * while the fields are still being initialised.
   */
  protected readonly stage = toSignal(this.stage$);
  /** The countdown of the game. It stops with the game, so that the final scores stay. */
  protected readonly countdown$ = (this.game?.countdown$ ?? EMPTY).pipe(
    map(Number),
    takeUntil(this.stage$.pipe(filter((stage) => stage === 'preEnd'))),
    share(),
  );
  protected readonly seconds = toSignal(this.countdown$, { initialValue: 0 });
  /** The players. After the game the service may have forgotten it, and send an empty list: the scores stay. */
  protected readonly rows = toSignal(
    this.liveStage?.users$.pipe(
      filter((players) => !!players.length || this.stage() !== 'preEnd'),
      map(boardRows),
    ) ?? EMPTY,
    { initialValue: [] },
  );
  protected readonly volume = signal(true);
  /**
   * The school's setting is only the starting value; later changes to it don't reach this signal.
   */
  protected readonly showsInitials = signal(
    this.store.org?.chart_settings?.gameNameFormat === NameDisplayFormat.Initial,
  );
  protected readonly nameFormat = computed(() =>
    this.showsInitials() ? NameDisplayFormat.Initial : NameDisplayFormat.Vorl,
  );
  /**
   * Stays undefined until the settings arrive, and also when the request fails. The error is
   * caught because toSignal would otherwise throw it at whoever reads the signal.
   */
  protected readonly statsName = toSignal(
    inject(OrgService)
      .getStatsSettings()
      .pipe(
        map((settings) => settings.statsName),
        catchError((error: unknown) => {
          console.error('Error fetching org stats settings:', error);
          return EMPTY;
        }),
      ),
  );

  private readonly list = viewChild<ElementRef<HTMLElement>>('list');
  private readonly room = signal<DOMRectReadOnly | null>(null);
  /**
   * Null until the list has been measured, then worked out again whenever its size or the number
   * of rows changes. In a room of 1200 × 840, ten rows get 80 pixels each; twenty would get 40 but
   * are held at the smallest height, 60. With no rows the division gives Infinity, which is capped
   * at the largest, 120.
   */
  protected readonly layout = computed(() => {
    const room = this.room();
    return room && barLayout(room.width, room.height, this.rows().length);
  });

  constructor() {
    if (!this.game) {
      this.goHome();
      return;
    }
    // Remembered before it is overwritten, so that leaving restores the value found here. The
    // other two flags go back to fixed values.
    const { familySidebar } = this.store;
    Object.assign(this.store, { sidebar: false, familySidebar: false, fullHeight: true });
    inject(DestroyRef).onDestroy(() => {
      Object.assign(this.store, { sidebar: true, familySidebar, fullHeight: false });
      if (this.stage() === 'game') this.audio.stop(this.audio.musicFile);
      if (this.store.settings.enableSoundEffects) void this.audio.stopResultSound();
    });
    this.game.music$.pipe(takeUntilDestroyed()).subscribe();
    // Runs again when the list element appears or is replaced, and the cleanup disconnects the
    // previous observer first. The callback only writes `room`, which this effect doesn't read, so
    // a new size doesn't set up another observer.
    afterRenderEffect((onCleanup) => {
      const list = this.list()?.nativeElement;
      const observer = new ResizeObserver(([{ contentRect }]) => this.room.set(contentRect));
      if (list) observer.observe(list);
      onCleanup(() => observer.disconnect());
    });
  }

  protected toggleVolume(): void {
    this.volume.update((on) => !on);
    if (this.volume()) this.audio.unmute();
    else this.audio.mute();
  }

  /**
   * Replaces the history entry, so that the back button doesn't return to a page that would only
   * redirect again.
   */
  protected goHome(): void {
    void this.router.navigateByUrl(`${rolePrefix(this.store)}/game/home/${this.gameMode}`, { replaceUrl: true });
  }
}
