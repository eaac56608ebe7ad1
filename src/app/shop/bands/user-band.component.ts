/*
 * Shows one class to the signed-in user: a pupil gets the one that the route's type asks for, a
 * family or tutor the one that `first` finds. The resource loads the class and then its names, and
 * `band`, `name` and the page title derive from the result. `band` is undefined as long as nothing
 * is loaded and null if there is no class. The effect relies on this difference when it sends a
 * pupil without a class away.
 */
import { Component, computed, effect, inject, resource } from '@angular/core';
import { MatRipple } from '@angular/material/core';
import { MatTabsModule } from '@angular/material/tabs';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { BandType } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { injectLateSound } from '#app/play/hub/home/late-sound';
import { hubHome } from '#app/play/hub/hub-home';
import { openOnlinePage } from '#app/play/hub/open-online-page';
import { titlePage } from '#app/shell/nav/page-title';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { ChartsTableComponent } from '#app/stats/charts/charts-table.component';
import { GalleryComponent } from './gallery.component';
import { OwnBandService } from './own-band.service';
import { StudentBandComponent } from './student-band.component';

/** The page of the signed-in user's class, with a gallery of avatars and a ranking. */
@Component({
  selector: 'qlv-user-band',
  imports: [
    ChartsTableComponent,
    ChoiceComponent,
    GalleryComponent,
    Loaded,
    MatRipple,
    MatTabsModule,
    MobileToolbarComponent,
    NotLoadedComponent,
    RouterLink,
    StudentBandComponent,
    TranslatePipe,
  ],
  templateUrl: './user-band.component.html',
  styleUrl: './band-page.scss',
})
export class UserBandComponent {
  protected readonly store = inject(AppStore);
  private readonly bands = inject(OwnBandService);
  private readonly type = inject(ActivatedRoute).snapshot.data['type'] as BandType;
  private readonly online = openOnlinePage();

  protected readonly tabSounds = [injectLateSound('snareDrum'), injectLateSound('digitalText')];
  protected readonly isHomeAccount = this.store.isFamily || this.store.isTutor;

  protected readonly page = resource({
    // The resource stays idle while this gives undefined, so the loader doesn't run.
    params: () => this.online || undefined,
    loader: async () => {
      const band = await (this.isHomeAccount ? this.bands.first() : this.bands.ofType(this.type));
      // The names need the class's id, so they come second. namesFor turns a failure or a timeout
      // into null, so the class is still shown without them.
      return { band, bandWithDistinctNames: await this.bands.namesFor(band) };
    },
  });
  /**
   * Reading the value of a failed resource throws, so hasValue is asked first.
   */
  protected readonly band = computed(() => (this.page.hasValue() ? this.page.value().band : undefined));

  /** The classes to choose from, if the pupil has more than one. */
  protected readonly classes = computed(() => {
    const { studentMaths: maths, studentPastoral: pastoral } = this.store;
    if (!maths || !pastoral || this.isHomeAccount) return [];
    // On the maths route the links end in /band/maths/gallery and /band/pastoral/gallery, and the
    // first is marked as shown.
    return Object.entries({ maths, pastoral }).map(([type, { name }]) => ({
      name,
      link: `${rolePrefix(this.store)}/band/${type}/gallery`,
      shown: type === this.type,
    }));
  });

  /** It is known before the class's figures are loaded. */
  protected readonly name = computed(() => {
    const { isStudent, studentMaths: maths, studentPastoral: pastoral, bands } = this.store;
    // The same fallback as in ofType: on the maths route, a pupil without a maths class gets the
    // pastoral one.
    const known = isStudent ? (this.type === 'maths' && maths) || pastoral : bands?.at(0);
    return (this.band() ?? known)?.name;
  });

  constructor() {
    titlePage(this.name);
    // The effect's callback runs outside an injection context, where inject would throw, so the
    // router is taken beforehand.
    const router = inject(Router);
    effect(() => {
      // Undefined must not count here: it is also the state during loading, and pupils would be
      // sent away before their class arrives.
      if (this.band() === null && !this.isHomeAccount) {
        // Replacing the history entry keeps the back button from leading here again, only to be
        // redirected once more.
        void router.navigateByUrl(hubHome(this.store), { replaceUrl: true });
      }
    });
  }
}
