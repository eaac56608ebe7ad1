import { Component, computed, inject, resource, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { answerOf, hasOpenOutcome } from '#app/core/net/clients/answer-of';
import { serverText } from '#app/core/net/clients/server-text';
import type { RecalcPreview } from '#app/core/net/endpoints/tournament/viru-builder-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';

/**
 * Calculates an event's scores anew and rebuilds its leaderboards. It can also show the new scores without saving them.
 */
@Component({
  selector: 'qlv-viru-recalc-dialog',
  imports: [DialogComponent, FormsModule, Loaded, MatButton, MatCheckbox, MatInputModule, MatSelectModule],
  templateUrl: './viru-recalc-dialog.component.html',
  styleUrl: './dialog-tables.scss',
  styles: `
    details {
      padding: var(--space-2);
      border: 1px solid var(--line);
      border-radius: var(--radius-sm);
    }
    details details {
      margin-block-start: var(--space-2);
    }
    summary {
      display: block;
      cursor: pointer;

      &::after {
        content: '\\a0▼' / '';
      }
    }
    [open] > summary::after {
      content: '\\a0▲' / '';
    }
  `,
})
export class ViruRecalcDialogComponent {
  private readonly api = inject(ViruApi);

  protected readonly customCompetitions = resource({ loader: () => this.api.getCustomCompetitionsList() });
  protected readonly viruId = signal<number | undefined>(undefined);
  protected readonly orgId = signal<number | null | undefined>(undefined);
  protected readonly dryRun = signal(false);
  protected readonly dryRunResult = signal<RecalcPreview | null>(null);
  /** The schools that were opened so far. Only their classes are drawn, since a national event has thousands. */
  protected readonly opened = new WeakSet<object>();

  protected readonly run = action(
    async (what: 'scores' | 'leaderboards') => {
      const [viruId, dryRun] = [this.viruId()!, this.dryRun()];
      this.dryRunResult.set(null);
      if (what === 'leaderboards') {
        // There is no dry run of this.
        await this.api.rebuildLeaderboards(viruId);
        return;
      }
      const answer = await answerOf(this.api.recalcScores(viruId, this.orgId(), dryRun));
      if (dryRun && answer?.orgs) this.dryRunResult.set({ orgs: answer.orgs });
    },
    { inline: true },
  );

  /** An answer that isn't JSON is the service's log as text, and the calculation has failed. */
  protected readonly log = computed(() => {
    const failure = this.run.failure();
    if (failure && hasOpenOutcome(failure.error)) return failure.text;
    const text = (failure?.error as { error?: { text?: string } } | null | undefined)?.error?.text;
    return failure && (text || serverText(failure.error) || 'An error occurred.');
  });
}
