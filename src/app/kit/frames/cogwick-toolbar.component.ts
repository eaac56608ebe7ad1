/*
 * Draws a bar in one of two forms, chosen by the first segment of the parent route's address.
 * Under "subscription" it holds only the linked logo; elsewhere it is striped and also has a link
 * back to the sign-in page.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, filter, map } from 'rxjs';
import { environment } from '#env';
import { cogwickPlaySite } from '#app/core/config/cogwick-play-site';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The sibling product's own bar above the pages that visitors reach before signing in. */
@Component({
  selector: 'qlv-cogwick-toolbar',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    <div class="bar" [class.striped]="!subscription()">
      @if (subscription()) {
        <a [href]="site"><img src="/assets/logo/cogwick-logo-flat.svg" alt="Cogwick" /></a>
      } @else {
        <a class="back" [href]="signIn">
          <dv-icon class="arrow" svgIcon="left-chevron" />
          <span>{{ 'cogwick.back' | translate }}</span>
        </a>
        <span class="gap"></span>
        <a [href]="site"><img src="/assets/logo/cogwick-logo.svg" alt="Cogwick" /></a>
      }
    </div>
  `,
  styleUrl: './cogwick-toolbar.component.scss',
})
export class CogwickToolbarComponent {
  /**
   * Without a parent route nothing is ever emitted, so the first segment stays undefined and the
   * bar keeps its striped form.
   */
  private readonly parentSegments = inject(ActivatedRoute).parent?.url ?? EMPTY;

  protected readonly site = environment.cogwickPublicSite;
  protected readonly signIn = `${cogwickPlaySite()}/#/account/school-login-type`;
  private readonly firstSegment = toSignal(
    this.parentSegments.pipe(
      filter((segments) => segments.length > 0),
      map(([first]) => first.path),
    ),
  );
  protected readonly subscription = computed(() => this.firstSegment() === 'subscription');
}
