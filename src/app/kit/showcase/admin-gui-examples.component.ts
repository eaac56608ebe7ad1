import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { AdminGuiCalendarComponent } from './admin-gui-calendar.component';
import { AdminGuiCardComponent } from './admin-gui-card.component';
import { AdminGuiCenterPageComponent } from './admin-gui-center-page.component';
import { AdminGuiPageComponent } from './admin-gui-page.component';
import { AdminGuiTableComponent } from './admin-gui-table.component';
import { ControlGalleryComponent } from './control-gallery.component';
import { DataGalleryComponent } from './data-gallery.component';
import { DocumentGalleryComponent } from './document-gallery.component';
import { MaterialGalleryComponent } from './material-gallery.component';

/**
 * For staff and developers: the layout controls with their inputs at hand, then every other control in all its states.
 */
@Component({
  selector: 'qlv-admin-gui-examples',
  imports: [
    AdminGuiCalendarComponent,
    AdminGuiCardComponent,
    AdminGuiCenterPageComponent,
    AdminGuiPageComponent,
    AdminGuiTableComponent,
    CenterPageComponent,
    ControlGalleryComponent,
    DataGalleryComponent,
    DocumentGalleryComponent,
    MatButton,
    MaterialGalleryComponent,
    PageComponent,
    RouterLink,
  ],
  template: `
    <qlv-page>
      <qlv-center-page [width]="1200" [pad]="true">
        <div class="page-head">
          <h1>Components</h1>
          <a matButton="filled" routerLink="model-page">A whole page to copy</a>
        </div>
        <qlv-admin-gui-page />
        <qlv-admin-gui-center-page />
        <qlv-admin-gui-card />
        <qlv-admin-gui-table />
        <qlv-admin-gui-calendar />
        <qlv-control-gallery />
        <qlv-material-gallery class="paper" heading="Material on paper" />
        <qlv-material-gallery class="stage purple-theme" heading="Material on the stage" />
        <qlv-data-gallery />
        <qlv-document-gallery />
      </qlv-center-page>
    </qlv-page>
  `,
  styles: `
    .stage {
      padding: var(--card-padding);
      border-radius: var(--radius-lg);
      background: var(--ground);
    }
  `,
})
export class AdminGuiExamplesComponent {}
