import { DestroyRef, inject } from '@angular/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { type Action, action } from '#app/kit/state/action';

/** Loads the slideshow's code and opens an event's introduction. Call it where you inject. */
export function slideshowAction(): Action<[viru: ViruEvent]> {
  const destroyRef = inject(DestroyRef);
  const dialog = inject(DialogService);
  return action(async (viru) => {
    const { CompetitionLeaderboardsSlideshowComponent } =
      await import('./competition-leaderboards-slideshow.component');
    // The slideshow fills the screen, so it must not open if the user has left the page meanwhile.
    if (destroyRef.destroyed) return;
    dialog.open(CompetitionLeaderboardsSlideshowComponent, { data: { viru }, maxWidth: '96vw', autoFocus: 'dialog' });
  });
}
