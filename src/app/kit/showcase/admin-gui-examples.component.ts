import { Component } from '@angular/core';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { AdminGuiCalendarComponent } from './admin-gui-calendar.component';
import { AdminGuiCardComponent } from './admin-gui-card.component';
import { AdminGuiCenterPageComponent } from './admin-gui-center-page.component';
import { AdminGuiPageComponent } from './admin-gui-page.component';
import { AdminGuiTableComponent } from './admin-gui-table.component';
import { ControlGalleryComponent } from './control-gallery.component';
import { DataGalleryComponent } from './data-gallery.component';

/** For staff and developers: the layout controls with their inputs at hand, then every other control in all its states. */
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
    PageComponent,
  ],
  template: `
    <qlv-page>
      <qlv-center-page [width]="1200" [pad]="true">
        <qlv-admin-gui-page />
        <qlv-admin-gui-center-page />
        <qlv-admin-gui-card />
        <qlv-admin-gui-table />
        <qlv-admin-gui-calendar />
        <qlv-control-gallery />
        <qlv-data-gallery />
      </qlv-center-page>
    </qlv-page>
  `,
})
export class AdminGuiExamplesComponent {}
