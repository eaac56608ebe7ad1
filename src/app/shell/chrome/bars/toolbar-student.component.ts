import { Component, computed, inject, input } from '@angular/core';
import { MatRipple } from '@angular/material/core';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { routeSegments } from '#app/core/state/page-address';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { staffHomeOf } from '#app/shell/routes/role-prefix';
import { currentAddress } from '#app/shell/routes/current-address';
import { PupilNavigationService, type PupilNavigationEntry } from './pupil-navigation.service';
import { UserWidgetComponent } from '#app/shell/chrome/user-widget.component';

/** Pages on which the adults of a family or tutor account see what their pupils see. */
const pupilPages = ['game', 'account', 'band', 'bands', 'shop'];

/** An entry is marked on the pages whose address holds this. */
const activeOn: Record<PupilNavigationEntry['id'], string> = {
  play: 'game/home',
  shop: 'shop',
  band: 'band',
  battles: 'tournaments',
  bands: 'band',
};

/** The bar at the top for everybody who is signed in. */
@Component({
  selector: 'qlv-toolbar-student',
  imports: [DvIconComponent, MatRipple, MatTooltip, RouterLink, TranslatePipe, UserWidgetComponent],
  templateUrl: './toolbar-student.component.html',
  styleUrl: './toolbar-student.component.scss',
})
export class ToolbarStudentComponent {
  /** Leaves out the button of the side menu. No page asks for that yet. */
  readonly hideMenuToggle = input(false);

  protected readonly store = inject(AppStore);
  protected readonly navigation = inject(PupilNavigationService);
  private readonly address = currentAddress();

  protected readonly isHomeAdult = computed(() => (this.store.isFamily || this.store.isTutor) && !this.store.isStudent);
  protected readonly isMenuVisible = computed(
    () =>
      !this.isHomeAdult() ||
      (!this.store.isMobileView && !this.store.isMobileBuild && pupilPages.includes(routeSegments(this.address())[0])),
  );
  /** The staff's own home, to which a link leads them back. */
  protected readonly staffHome = computed(() => staffHomeOf(this.store));
  /** Who is signed in, for developers. */
  protected readonly details = computed(() => {
    if (!environment.debug) return '';
    const { user, org, studentMaths } = this.store;
    return `ID: ${user?.id}\nUN: ${user?.username}\nOrg ID: ${org?.id}\nMaths Band: ${studentMaths?.name ?? ''}`;
  });

  protected isActive(id: PupilNavigationEntry['id']): boolean {
    return this.address().includes(activeOn[id]);
  }

  protected toggleFamilySidenav(): void {
    this.store.familySidebar = !this.store.familySidebar;
  }
}
