/*
 * Draws the steps of a wizard as a row of tabs and reports which one was pressed. The stepper
 * finds the current index and the current step's rule for going back, and hands both to each tab.
 * A tab compares its own index with the current one to look past, current or ahead, and to decide
 * whether a press counts. Its click carries no value; the stepper adds the index. The row itself
 * moves only when the parent then sets another `currentStepId`.
 */
import { afterRenderEffect, Component, computed, ElementRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { WizardBackNavigation } from './dv-wizard-step.component';

export interface WizardStepperStep {
  /**
   * Must be unique among the steps, as the first match is taken for the current one.
   */
  id: string;
  label: string;
  /**
   * Gives way to a check mark once the step is past.
   */
  icon: string;
  /**
   * Counts while this step is the current one: it says where the user may go from here, not
   * whether the user may come back here.
   */
  allowBackNavigation: WizardBackNavigation;
}

/** One tab of the stepper. */
@Component({
  selector: 'dv-admin-wizard-stepper-step',
  imports: [DvIconComponent],
  template: `
    <button
      type="button"
      role="tab"
      [class.current]="isCurrentStep()"
      [class.past]="isPastStep()"
      [attr.aria-selected]="isCurrentStep()"
      [attr.aria-current]="isCurrentStep() ? 'step' : null"
      [attr.aria-disabled]="!isClickable() || null"
      (click)="press()"
    >
      <dv-icon aria-hidden="true" [fontIcon]="isPastStep() ? 'check_circle' : icon()" [size]="20" />
      {{ label() }}
    </button>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      gap: 8px;
      min-block-size: var(--touch);
      padding: 0 8px;
      border: 0;
      background: none;
      color: var(--ink);
      font-size: 0.875rem;
      white-space: nowrap;
      cursor: pointer;
      transition: scale 300ms;
    }
    .current {
      scale: 1.1;
      font-weight: 500;
    }
    .past {
      color: var(--on-surface-dim);
    }
    [aria-disabled] {
      color: var(--on-surface-dim);
      opacity: 0.75;
      cursor: not-allowed;
    }
  `,
})
export class DvAdminWizardStepperStepComponent {
  readonly label = input.required<string>();
  readonly icon = input.required<string>();
  readonly stepIndex = input.required<number>();
  readonly currentIndex = input.required<number>();
  /** Which earlier steps may be gone back to from the current one. */
  readonly navPolicy = input.required<WizardBackNavigation>();

  readonly stepClick = output<void>();

  protected readonly isCurrentStep = computed(() => this.stepIndex() === this.currentIndex());
  protected readonly isPastStep = computed(() => this.stepIndex() < this.currentIndex());
  /**
   * On the third tab (index 2), `All` opens 0 and 1, `RestartOnly` opens 0 alone and `None`
   * neither. The current tab can be pressed under each policy, a later one under none.
   */
  protected readonly isClickable = computed(() => {
    if (!this.isPastStep()) return this.isCurrentStep();
    if (this.navPolicy() === WizardBackNavigation.RestartOnly) return this.stepIndex() === 0;
    return this.navPolicy() !== WizardBackNavigation.None;
  });

  /**
   * The button has `aria-disabled` and not `disabled`, so it keeps its focus and still gets
   * clicks; this check is what holds them back.
   */
  protected press(): void {
    if (this.isClickable()) this.stepClick.emit();
  }
}

/**
 * The row of tabs. It tracks them by index, so a step that gets a new label or icon keeps its
 * element, and `data-step-index` lets the constructor's effect find the tab to scroll to.
 */
@Component({
  selector: 'dv-admin-wizard-stepper',
  imports: [DvAdminWizardStepperStepComponent, TranslatePipe],
  template: `
    <div class="steps" role="tablist" [attr.aria-label]="'COMMON.wizardSteps' | translate">
      @for (step of steps(); track $index; let index = $index, last = $last) {
        <dv-admin-wizard-stepper-step
          role="presentation"
          [attr.data-step-index]="index"
          [label]="step.label"
          [icon]="step.icon"
          [stepIndex]="index"
          [currentIndex]="currentIndex()"
          [navPolicy]="currentStepBackNavigation()"
          (stepClick)="stepClick.emit(index)"
        />
        @if (!last) {
          <span class="line" aria-hidden="true"></span>
        }
      }
    </div>
  `,
  styles: `
    .steps {
      display: flex;
      align-items: center;
      gap: 4px;
      padding: 4px 16px;
      overflow-x: auto;
      scrollbar-width: none;
    }
    .line {
      flex: none;
      inline-size: 16px;
      block-size: 1px;
      background: var(--line-strong);
    }
    @media (width >= 640px) {
      .steps {
        gap: 8px;
      }
      .line {
        inline-size: 32px;
      }
    }
  `,
})
export class DvAdminWizardStepperComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly steps = input.required<readonly WizardStepperStep[]>();
  readonly currentStepId = input.required<string>();

  readonly stepClick = output<number>();

  /**
   * Is -1 if no step has this id, also while the list is empty. Then no tab is current or past,
   * and none can be pressed.
   */
  protected readonly currentIndex = computed(() => this.steps().findIndex(({ id }) => id === this.currentStepId()));
  /**
   * An index of -1 finds no step, so the policy falls back to `All`; that opens nothing, since no
   * tab is past then.
   */
  protected readonly currentStepBackNavigation = computed(
    () => this.steps()[this.currentIndex()]?.allowBackNavigation ?? WizardBackNavigation.All,
  );

  constructor() {
    // Undefined until the first run, which is how the effect knows the opening from a later
    // change.
    let seen: number | undefined;
    // Runs after rendering, when the tab for a new index is in the page and can be found and
    // measured.
    afterRenderEffect(() => {
      const index = this.currentIndex();
      // Only a change of step scrolls its tab into sight, not the opening of the page.
      if (seen !== undefined && index >= 0 && index !== seen) {
        const tab = this.host.querySelector(`[data-step-index="${index}"]`);
        // `inline: 'center'` brings the neighbouring tabs into sight as well; `block: 'nearest'`
        // doesn't move the page up or down if the row is already in sight.
        tab?.scrollIntoView({ behavior: 'smooth', inline: 'center', block: 'nearest' });
      }
      seen = index;
    });
  }
}
