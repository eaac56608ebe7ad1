/*
 * Puts a row of toggles above the clubs page to choose how its data source behaves. A choice goes
 * to the client's begin method, and its state signal then marks the toggle and decides which turn
 * of the loop holds the page. The new page loads its list from the client in that state.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { RouterLink } from '@angular/router';
import { ClubApi, exampleStates } from './club.api';
import { ClubsPage } from './clubs.page';

/** Shows the model page in the state that one chooses. Nothing of this frame belongs to a real page. */
@Component({
  selector: 'qlv-model-page-example',
  imports: [ClubsPage, MatButton, MatButtonToggleModule, RouterLink],
  template: `
    <div class="page-head bg-05">
      <a matButton routerLink="/admin/components">All components</a>
      <mat-button-toggle-group
        aria-label="State"
        hideSingleSelectionIndicator
        [value]="api.state()"
        (change)="api.begin($event.value)"
      >
        @for (state of states; track state) {
          <mat-button-toggle [value]="state">{{ state }}</mat-button-toggle>
        }
      </mat-button-toggle-group>
    </div>
    <!-- The loop makes the page anew for each state. -->
    @for (state of states; track state) {
      @if (state === api.state()) {
        <qlv-clubs-page />
      }
    }
  `,
  styles: `
    .page-head {
      gap: var(--space-1);
      padding: var(--space-2) var(--page-gutter);
    }
  `,
  providers: [ClubApi],
})
export class ModelPageExampleComponent {
  /**
   * Comes from this component's own providers, so the page below gets the same instance, and so
   * does its dialog through the injector that the page passes on. With separate instances the
   * toggles would have no effect on the page.
   */
  protected readonly api = inject(ClubApi);
  protected readonly states = exampleStates;
}
