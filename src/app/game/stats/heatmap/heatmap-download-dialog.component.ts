/*
 * Asks for a print format and for one file or several, then requests the heatmaps of the class
 * that the opener passed in as dialog data. The two radio groups write to signals, and the
 * download action reads the file choice when it runs. While that action is busy, the dialog shows
 * that it is loading. Cancelling closes the dialog without a result, so the opener can tell the
 * two endings apart.
 */
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { BandApi } from '#app/core/net/endpoints/school/band.api';
import { AppStore } from '#app/core/state/app.store';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';

/**
 * The values must match those of the radio buttons, since the group compares them to find the
 * checked one. 'advanced' is the choice whose label reads "grouped". The type below shares the
 * name, so one import serves for both value and type.
 */
export const HeatmapType = { Normal: 'normal', Advanced: 'advanced' } as const;
type HeatmapType = (typeof HeatmapType)[keyof typeof HeatmapType];

export interface HeatmapDownload {
  bandId: number;
  bandName: string;
  /**
   * When left out, the dialog starts with the normal format.
   */
  heatmapType?: HeatmapType;
}

/**
 * Lets an adult choose how the heatmaps of a class are printed, and downloads the service's file. Closes with true once
 * the file has been saved.
 */
@Component({
  selector: 'qlv-manage-qlvo-class-stats-scores-heatmap-dialog',
  imports: [DialogComponent, DvIconComponent, MatButton, MatRadioModule, TranslatePipe],
  template: `
    <qlv-dialog
      [title]="'manageQlvoClassStatsScores.downloadHeatmaps' | translate"
      [pink]="true"
      [loading]="download.busy()"
    >
      <div class="stack">
        <mat-radio-group
          class="paper cluster"
          aria-labelledby="heatmap-format"
          [value]="heatmapType()"
          (change)="heatmapType.set($event.value)"
        >
          <strong id="heatmap-format">{{ 'manageQlvoClassStatsScores.heatmapFormat' | translate }}</strong>
          <mat-radio-button value="normal">{{ 'manageQlvoClassStatsScores.normal' | translate }}</mat-radio-button>
          <mat-radio-button value="advanced">{{ 'manageQlvoClassStatsScores.grouped' | translate }}</mat-radio-button>
        </mat-radio-group>
        <mat-radio-group
          class="paper cluster"
          aria-labelledby="heatmap-files"
          [value]="fileType()"
          (change)="fileType.set($event.value)"
        >
          <strong id="heatmap-files">{{ 'manageDownloadTypeDialog.downloadOptions' | translate }}</strong>
          <mat-radio-button value="single">
            {{ 'manageDownloadTypeDialog.allInOnePdfDownload' | translate }}
          </mat-radio-button>
          <mat-radio-button value="multiple">
            {{ 'manageDownloadTypeDialog.separatePdfsDownload' | translate }}
          </mat-radio-button>
        </mat-radio-group>
      </div>
      <ng-container actions>
        <button matButton type="button" (click)="dialog.close()">{{ 'COMMON.cancel' | translate }}</button>
        <button matButton="filled" type="button" (click)="download()">
          <dv-icon matButtonIcon fontIcon="download" />
          {{ 'COMMON.download' | translate }}
        </button>
      </ng-container>
    </qlv-dialog>
  `,
})
export class HeatmapDownloadDialogComponent {
  private readonly store = inject(AppStore);
  private readonly bandApi = inject(BandApi);
  /**
   * Has to stand above `heatmapType`, whose first value is read from it: class fields are set in
   * the order in which they are written.
   */
  private readonly data = inject<HeatmapDownload>(MAT_DIALOG_DATA);
  protected readonly dialog = inject<MatDialogRef<unknown, true>>(MatDialogRef);

  /** Only shown so far: the call that makes the file takes no format. */
  protected readonly heatmapType = signal(this.data.heatmapType ?? HeatmapType.Normal);
  /**
   * Goes to the service as it is, so these two words are part of the call as well as the values of
   * the radio buttons.
   */
  protected readonly fileType = signal<'single' | 'multiple'>('single');

  protected readonly download = action(async () => {
    const { bandId, bandName } = this.data;
    // Closing waits for this call. If it rejects, the next line is not reached and the dialog
    // stays open with its choices, ready for another try.
    await answerOf(this.bandApi.bulkHeatmaps(bandId, this.fileType(), Number(this.store.org?.id), bandName));
    this.dialog.close(true);
  });
}
