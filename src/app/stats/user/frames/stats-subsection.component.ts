/*
 * Wraps the host's content in an accordion of its own with a single panel, so opening one section
 * doesn't close another.
 */
import { Component, input } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';

/** A part of a pupil's statistics, with a title and content that can be hidden. */
@Component({
  selector: 'manage-qlvo-online-stats-subsection',
  imports: [MatExpansionModule],
  template: `
    <mat-accordion>
      <mat-expansion-panel [expanded]="expanded()">
        <mat-expansion-panel-header>
          <span class="words">
            <span class="title">{{ sectionTitle() }}</span>
            @if (desc()) {
              <span class="desc">{{ desc() }}</span>
            }
          </span>
        </mat-expansion-panel-header>
        <ng-content />
      </mat-expansion-panel>
    </mat-accordion>
  `,
  styleUrl: './stats-subsection.component.scss',
})
export class StatsSubsectionComponent {
  readonly sectionTitle = input<string>();
  /**
   * Without a text the title stands alone, with no empty element beside it.
   */
  readonly desc = input<string>();
  /**
   * Sets the panel at the start and whenever the host changes it. A press on the header doesn't
   * write back to this input.
   */
  readonly expanded = input(true);
}
