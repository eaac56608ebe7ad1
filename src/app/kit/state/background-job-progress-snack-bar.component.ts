import { Component, DestroyRef, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatSnackBar, type MatSnackBarRef } from '@angular/material/snack-bar';
// eslint-disable-next-line no-restricted-imports -- shows how the client's calls are doing, and makes none
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { BackgroundJobProgressComponent } from './background-job-progress.component';

/** Milliseconds after which the bar of a job without figures goes by itself. */
const longestWait = 60_000;

/** Placed by screens that start long jobs, at the service or in the client: shows their progress in a snack bar. */
// eslint-disable-next-line @angular-eslint/component-selector
@Component({ selector: 'background-job-progress-snack-bar', template: '' })
export class BackgroundJobProgressSnackBarComponent {
  private readonly snackBar = inject(MatSnackBar);

  readonly text = input<string>();

  private bar: MatSnackBarRef<BackgroundJobProgressComponent> | undefined;

  constructor() {
    const jobs = inject(QlvoApi);
    jobs.progressChanged.pipe(takeUntilDestroyed()).subscribe((percent) => {
      const bar = this.bar ?? this.open('determinate');
      bar.instance.value.set(percent);
      if (percent === 100) this.close();
    });
    jobs.indeterminateProgressChanged.pipe(takeUntilDestroyed()).subscribe((ended) => {
      if (ended) this.close();
      else if (!this.bar) this.open('indeterminate');
    });
    inject(DestroyRef).onDestroy(() => this.close());
  }

  private open(mode: 'determinate' | 'indeterminate'): MatSnackBarRef<BackgroundJobProgressComponent> {
    const bar = this.snackBar.openFromComponent(BackgroundJobProgressComponent, {
      panelClass: 'bg-progress-snack-bar',
      duration: mode === 'indeterminate' ? longestWait : 0,
    });
    bar.instance.mode.set(mode);
    bar.instance.text.set(this.text() ?? '');
    bar.afterDismissed().subscribe(() => {
      if (this.bar === bar) this.bar = undefined;
    });
    this.bar = bar;
    return bar;
  }

  private close(): void {
    this.bar?.dismiss();
    this.bar = undefined;
  }
}
