import { inject, Service } from '@angular/core';
import { ErrorReportService } from '#app/core/platform/error-report.service';

export interface PurchaseStage {
  name: string;
  extra: Record<string, unknown>;
  /** Takes the text that the screen shows. */
  tell: (text: string) => void;
  /** For a request that failed; a program error brings its own message. */
  failure: string;
}

/** Reports what fails in a purchase, with the stage that it has reached. */
@Service()
export class PurchaseStages {
  private readonly reports = inject(ErrorReportService);

  report(error: unknown, stage: string, extra?: Record<string, unknown>): void {
    this.reports.captureException(error, { tags: { 'seat-purchase.stage': stage }, extra });
  }

  /** A failure is reported and put into words, and reaches the caller as well. */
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
