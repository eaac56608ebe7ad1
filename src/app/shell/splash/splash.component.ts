import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { MatIcon } from '@angular/material/icon';
import { CogwickToolbarComponent } from '#app/kit/frames/cogwick-toolbar.component';
import { SPLASH_BACKDROP_ACTIVE } from './splash-backdrop-active';
import { SplashCrowdComponent } from './splash-crowd.component';

/** Full-height frame of the public pages, with an optional bar that leads back. */
@Component({
  selector: 'qlv-splash',
  imports: [CogwickToolbarComponent, MatIcon, RouterLink, SplashCrowdComponent, TranslatePipe],
  templateUrl: './splash.component.html',
  styleUrl: './splash.component.scss',
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class SplashComponent {
  readonly toolbar = input(false, { transform: booleanAttribute });
  /** Last part of a translation key that begins with "COMMON.", in any letter case. */
  readonly title = input('');
  readonly ariaBackLabel = input('COMMON.toPreviousPage');
  /** The back control leads nowhere by itself: the page listens to `back` and leads on. */
  readonly customBack = input(false, { transform: booleanAttribute });
  /** Draws the back control as a button with the title. */
  readonly customBackButton = input(false, { transform: booleanAttribute });
  /** Disables the back control, where it only tells the page. */
  readonly backDisabled = input(false, { transform: booleanAttribute });
  readonly hideLogo = input(false, { transform: booleanAttribute });
  readonly logoLink = input('/');
  readonly backdrop = input(true, { transform: booleanAttribute });
  /** Class that replaces the picture behind the page. Outside the phone app, the content has it too. */
  readonly customBgClass = input<string>();
  /** Class of the content in the phone app. */
  readonly customBgContentClassXs = input<string>();
  /** Classes of the content. Only "justify-center" has an effect: it puts the content into the middle. */
  readonly align = input('start center');
  readonly setContentHeight = input(true, { transform: booleanAttribute });
  readonly disableDeclutter = input(false, { transform: booleanAttribute });
  readonly back = output<void>();

  protected readonly store = inject(AppStore);
  private readonly isPainted = inject(SPLASH_BACKDROP_ACTIVE, { optional: true });

  protected readonly theme = computed(() => (this.store.appInfo.build.service === 'cogwick' ? 'cogwick' : 'qlvo'));
  protected readonly renderOwnBackdrop = computed(() => this.backdrop() && !this.isPainted?.());
  protected readonly titleKey = computed(() => (this.title() ? `COMMON.${this.title().toLowerCase()}` : ''));
  protected readonly logo = computed(() => {
    const { id, logo } = this.store.appInfo;
    return `assets/logo/${id === 'qlvo' ? logo.mainSmall : logo.main}`;
  });
  protected readonly hasBorder = computed(() => this.store.a11yTheme && !this.store.adminA11yThemeOverride);
  protected readonly contentClass = computed(() => [
    this.align(),
    (this.store.isMobileBuild ? this.customBgContentClassXs() : this.customBgClass()) ?? '',
  ]);

  constructor() {
    this.store.fullHeight = true;
  }
}
