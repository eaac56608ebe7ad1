/*
 * Sends the typed key to the service and prints the answer as JSON, or shows the text of the
 * failure above it. The form's own submission is prevented, since it would reload the page.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatInput, MatLabel } from '@angular/material/input';
import { FeatureApi } from '#app/core/net/endpoints/feature.api';
import { action } from '#app/kit/state/action';

/** For the support desk: asks the service why a feature is on or off for this user. */
@Component({
  selector: 'qlv-feature-debug',
  imports: [JsonPipe, MatButton, MatFormField, MatInput, MatLabel],
  template: `
    <form class="cluster" (submit)="$event.preventDefault(); checkFeature(featureKey.value)">
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>Key</mat-label>
        <input #featureKey matInput autocapitalize="off" />
      </mat-form-field>
      <button matButton="filled" type="submit">Check</button>
    </form>
    @if (checkFeature.failure(); as failure) {
      <p class="text-danger" role="alert">{{ failure.text }}</p>
    }
    <pre>{{ result() | json }}</pre>
  `,
  styles: `
    pre {
      margin: 0;
      overflow-wrap: anywhere;
      white-space: pre-wrap;
    }
  `,
  host: { class: 'stack' },
})
export class FeatureDebugComponent {
  private readonly featureApi = inject(FeatureApi);

  /**
   * Typed as unknown because the answer is only printed and none of its fields is read here.
   */
  protected readonly result = signal<unknown>(undefined);
  /**
   * The result is set only after the answer has come, so a failed check leaves the previous answer
   * on the page, below the failure's text.
   */
  protected readonly checkFeature = action(async (key: string) => this.result.set(await this.featureApi.debug(key)), {
    inline: 'only',
  });
}
