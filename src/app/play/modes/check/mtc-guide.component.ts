import { Dialog } from '@angular/cdk/dialog';
import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  type TemplateRef,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { latest } from '#app/core/state/latest';
import { MtcService } from '#app/game/screens/check/mtc.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';

/** Tev leads the pupil through the check. While he talks, nothing behind him can be used. */
@Component({
  selector: 'qlv-mtc-guide',
  imports: [DvIconComponent, LoadExternallyPipe, TranslateHtmlPipe, TranslatePipe],
  template: `
    <ng-template #guide>
      <div class="guide" [class]="store.typography">
        <img alt="" [src]="'/assets/images/tev-character2.png' | loadExternally" />
        @if (store.isStudent && activeStage(); as stage) {
          <div id="mtc-guide-words" class="bubbles" aria-live="polite">
            @for (bubble of stage.dialogs; track bubble.text) {
              <p [innerHTML]="'mtcGuide.' + bubble.text | translateHtml: { name: store.user?.vorlname ?? '' }"></p>
            }
          </div>
          <div class="answers">
            @for (button of stage.buttons; track button.text) {
              <button #answer type="button" [class]="button.class" (click)="mtc.next(stage)">
                @if (button.icon) {
                  <dv-icon [svgIcon]="button.icon" [size]="32" />
                }
                {{ 'mtcGuide.' + button.text | translate }}
              </button>
            }
          </div>
        }
      </div>
    </ng-template>
  `,
  styleUrl: './mtc-guide.component.scss',
})
export class MtcGuideComponent {
  protected readonly store = inject(AppStore);
  protected readonly mtc = inject(MtcService);
  private readonly dialog = inject(Dialog);
  private readonly translate = inject(TranslateService);

  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });
  private readonly revealed = latest(() => this.mtc.stageRevealed$);
  private readonly guide = viewChild.required<TemplateRef<unknown>>('guide');
  private readonly answers = viewChildren<ElementRef<HTMLElement>>('answer');

  /** What Tev says now; null while the check waits for the end of its game. */
  protected readonly activeStage = computed(() => {
    // A step is changed in place when it is revealed.
    this.revealed();
    if (!this.store.mtcUserActive) return null;
    const stage = this.mtc.updateStage(Number(this.query().get('mtcstage')));
    // Step 4 is hidden until the warm-up has ended, which may have been on an earlier visit.
    const warmedUp = stage?.id === 4 && this.mtc.incompleteMtcGame();
    return stage && (!stage.hide || warmedUp) ? stage : null;
  });
  private readonly isShown = computed(() => !!this.activeStage());

  constructor() {
    effect((onCleanup) => {
      if (!this.isShown()) return;
      const overlay = untracked(() =>
        this.dialog.open(this.guide(), {
          ariaLabel: this.translate.instant('mtcGuide.title'),
          ariaDescribedBy: 'mtc-guide-words',
          autoFocus: 'dialog',
          closeOnNavigation: false,
          disableClose: true,
          hasBackdrop: false,
          restoreFocus: false,
        }),
      );
      onCleanup(() => overlay.close());
    });
    afterRenderEffect(() => {
      // After a game nothing gets the focus: one more press of Enter must not start the check before the pupil has read
      // a word.
      if (!this.activeStage()?.waitGameToEnd) this.answers().at(0)?.nativeElement.focus();
    });
  }
}
