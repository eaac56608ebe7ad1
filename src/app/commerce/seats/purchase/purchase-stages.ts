import { inject, Service } from '@angular/core';
import { ErrorReportService } from '#app/core/platform/error-report.service';

export interface PurchaseStage {
  name: string;
  extra: Record<string, unknown>;
  /** Passes on what says on the screen what went wrong: the key of a text, or an error's message. */
  tell: (text: string) => void;
  /** Key of the text for a request that failed; an `Error` has a message of its own. */
  failure: string;
}

/** Reports what fails in a purchase, together with the stage at which it failed. */
@Service()
export class PurchaseStages {
  private readonly reports = inject(ErrorReportService);

  report(error: unknown, stage: string, extra?: Record<string, unknown>): void {
    this.reports.captureException(error, { tags: { 'seat-purchase.stage': stage }, extra });
  }

  /** Does the work of a stage. If it fails, the failure is reported, shown on the screen and thrown again. */
  async run<T>({ name, extra, tell, failure }: PurchaseStage, work: () => Promise<T>): Promise<T> {
    try {
      return await work();
    } catch (error) {
      this.report(error, name, extra);
      tell(error instanceof Error ? error.message : failure);
      throw error;
    }
  }
}
