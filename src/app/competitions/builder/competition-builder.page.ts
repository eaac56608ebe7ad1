/*
 * Hosts the battle builder as a page and decides where the teacher goes afterwards. The `id` in
 * the address is the switch: with one, that battle is loaded for editing; without one, the
 * resource yields null and the builder makes a new battle. The back button leads through `exit`,
 * which may first ask about a stored draft, and a submitted form leads through `returnWith`.
 */
import { Component, computed, inject, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { statusOf } from '#app/competitions/battle-rules';
import { TabSlugs } from '#app/competitions/page/tournament-tabs';
import { CompetitionDraftService } from '#app/competitions/writing/competition-draft.service';
import { SnackbarService } from '#app/competitions/writing/snackbar.service';
import type { CompetitionPayload } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { DvSnackbarComponent } from '#app/kit/dv/notices/dv-snackbar.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { routePaths } from '#app/shell/routes/route-paths';
import { BuilderDialogsService } from './builder-dialogs.service';
import { CompetitionBuilderComponent } from './competition-builder.component';

/** The builder as a page of its own, for a new battle or for the one that the address names. */
@Component({
  selector: 'qlv-competition-builder-page',
  imports: [CompetitionBuilderComponent, DvSnackbarComponent, Loaded, PageComponent, TranslatePipe],
  template: `
    <qlv-page topOnPhones [customBackUrl]="backUrl" [backText]="'COMMON.exit' | translate" (backClicked)="exit()">
      <div class="work-page">
        <h1>{{ (id() ? 'battleEdit.editBattle' : 'manageQlvoOnlineTournaments.newBattle') | translate }}</h1>
        <qlv-loaded>
          <ng-template [of]="competition" let-battle>
            @if (battle) {
              <h2>{{ battle.name }}</h2>
            }
            <qlv-competition-builder class="paper" [competition]="battle" (formSubmitted)="returnWith($event)" />
          </ng-template>
        </qlv-loaded>
      </div>
    </qlv-page>
    <dv-snackbar
      [message]="snackbarService.message()"
      [visible]="snackbarService.visible()"
      [position]="snackbarService.position"
      [duration]="0"
      [showCloseButton]="false"
    />
  `,
  styles: `
    .work-page {
      --page-width: 1000px;

      padding-block-start: 0;
    }
    h2 {
      margin-block-end: var(--space-3);
      font-size: var(--text-lg);
    }
    .paper {
      padding: 0;
      overflow: clip;
    }
    .paper:empty {
      display: none;
    }
  `,
})
export class CompetitionBuilderPage {
  private readonly api = inject(CompetitionApi);
  private readonly router = inject(Router);
  private readonly competitionDraftService = inject(CompetitionDraftService);
  private readonly dialogs = inject(BuilderDialogsService);
  protected readonly snackbarService = inject(SnackbarService);
  /**
   * The route's params emit at once on subscription, which `requireSync` demands, so the signal
   * has a value from the start.
   */
  private readonly params = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });

  /** An older address of the teachers' page. The routes lead on from it. */
  protected readonly backUrl = `/qlvo/online/tournaments?t=${TabSlugs.battles}`;
  protected readonly id = computed(() => this.params().get('id'));
  /**
   * A missing id is null, not undefined, and the difference matters: with undefined params a
   * resource stays idle and never calls its loader. With null the loader runs and resolves to
   * null, so the resource counts as loaded for a new battle as well.
   */
  protected readonly competition = resource({
    params: this.id,
    loader: async ({ params: id }) => (id ? this.api.getCompetition(Number(id)) : null),
  });

  protected async exit(): Promise<void> {
    // A stored draft is always that of a new battle, so it isn't offered for a battle that exists.
    if (!this.id() && (await this.competitionDraftService.hasDraft())) {
      // Only a plain false gives the draft up. A dismissed dialog yields undefined, which keeps
      // the teacher on the page like a yes.
      if ((await this.dialogs.stayWithDraft()) !== false) return;
      // Awaited before leaving: if discarding fails, the navigation below isn't reached.
      await this.competitionDraftService.discardDraft();
    }
    await this.router.navigateByUrl(this.backUrl);
  }

  protected returnWith(battle?: CompetitionPayload): Promise<boolean> {
    // After a change of the series itself no battle comes, so there is none to point to in the
    // list.
    if (!battle) return this.router.navigateByUrl(this.backUrl);
    // What was saved may lack an id; the one in the address then stands in. The status follows
    // from the times just saved: a start that is still ahead gives Upcoming, so the address names
    // the list in which the battle now stands.
    const queryParams = { t: TabSlugs.battles, battleId: battle.id ?? this.id(), battleStatus: statusOf(battle) };
    return this.router.navigate([routePaths.teacher.qlvo.onlineTournaments], { queryParams });
  }
}
