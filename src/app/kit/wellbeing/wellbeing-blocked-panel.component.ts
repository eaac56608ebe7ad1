import { afterNextRender, Component, type ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Stands in place of the play button once a pupil has reached the school's daily limit. */
@Component({
  selector: 'qlv-wellbeing-blocked-panel',
  imports: [DvButtonComponent, DvIconComponent, TranslatePipe],
  templateUrl: './wellbeing-blocked-panel.component.html',
  styleUrl: './wellbeing-blocked-panel.component.scss',
  host: { '[class.card]': "variant() === 'card'", '(window:resize)': 'measureTev()' },
})
export class WellbeingBlockedPanelComponent {
  private readonly router = inject(Router);
  private readonly translate = inject(TranslateService);

  /** "card" for a white card; anything else for a banner on a coloured ground. */
  readonly variant = input.required<string>();

  private readonly tevBox = viewChild<ElementRef<HTMLElement>>('tevBox');
  /** Pixels from the mascot's box to the end of the window; the picture is cut off there. */
  protected readonly tevMaxHeight = signal(0);

  constructor() {
    afterNextRender(() => this.measureTev());
  }

  protected measureTev(): void {
    const top = this.tevBox()?.nativeElement.getBoundingClientRect().top ?? 0;
    this.tevMaxHeight.set(Math.max(0, Math.floor(window.innerHeight - top)));
  }

  protected openWellbeingPage(): void {
    const tab: string = this.translate.instant('studentWellbeing.page.tabTitle');
    void this.router.navigate(['/user/account/details'], { queryParams: { t: tab.toLowerCase() } });
  }
}
