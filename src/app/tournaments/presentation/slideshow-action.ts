import { DestroyRef, inject } from '@angular/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { type Action, action } from '#app/kit/state/action';

/** Opens an event's introduction, whose code is fetched then. Call it where you inject. */
export function slideshowAction(): Action<[viru: ViruEvent]> {
  const destroyRef = inject(DestroyRef);
  const dialog = inject(DialogService);
  return action(async (viru) => {
    const { CompetitionLeaderboardsSlideshowComponent } =
      await import('./competition-leaderboards-slideshow.component');
    // It fills the screen: whoever has gone elsewhere meanwhile is left alone.
    if (destroyRef.destroyed) return;
    dialog.open(CompetitionLeaderboardsSlideshowComponent, { data: { viru }, maxWidth: '96vw', autoFocus: 'dialog' });
  });
}
