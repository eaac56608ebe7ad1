import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  contentChildren,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, type Params, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvPage2Component } from '#app/kit/dv/pages/dv-page2.component';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { DvAdminWizardStepperComponent, type WizardStepperStep } from './dv-admin-wizard-stepper.component';
import { DvWizardStepComponent, WizardBackNavigation } from './dv-wizard-step.component';

/**
 * A flow of several steps, one of them shown. The address names the step, but the wizard always opens at the first one.
 * The browser's Back leads to the step before if all earlier ones are open; otherwise the present one stays. The host
 * tells the wizard when to move on, and whether there are entries that could be lost; a route with `unsavedGuard` then
 * asks before it is left.
 */
@Component({
  selector: 'dv-admin-wizard',
  imports: [DvAdminWizardStepperComponent, DvPage2Component, LoadingComponent],
  template: `
    <dv-page2
      [backUrl]="backUrl()"
      [backUrlQueryParams]="backUrlQueryParams()"
      [title]="title()"
      [helpUrl]="helpUrl()"
      [fixedHeader]="fixedHeader()"
    >
      <dv-admin-wizard-stepper
        subhead
        [steps]="stepperSteps()"
        [currentStepId]="currentStepId()"
        (stepClick)="press($event)"
      />
      @if (loading()) {
        <qlv-loading />
      } @else {
        <ng-content />
      }
    </dv-page2>
  `,
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class DvAdminWizardComponent {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly translate = inject(TranslateService);

  readonly title = input.required<string>();
  readonly loading = input(false);
  readonly backUrl = input<string | readonly unknown[]>();
  readonly backUrlQueryParams = input<Params>();
  readonly helpUrl = input<string>();
  readonly fixedHeader = input(false);
  /** Whether there are entries that are not saved. */
  readonly hasChanges = input(false);
  readonly enableUnsavedChangesAlert = input(false);
  /** By default, a question that fits every wizard. */
  readonly unsavedChangesMessage = input<string>();

  /** Says that the user begins anew at the first step. */
  // No form inside has a native event of this name that could be mixed up with it.
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly reset = output<void>();

  readonly currentStepIndex = signal(0);
  private readonly steps = contentChildren(DvWizardStepComponent);
  private readonly shouldAlert = computed(() => this.enableUnsavedChangesAlert() && this.hasChanges());
  private readonly currentStep = computed(() => this.steps().at(this.currentStepIndex()));
  protected readonly currentStepId = computed(() => this.currentStep()?.stepId() ?? '');
  protected readonly stepperSteps = computed(() =>
    this.steps().map((step): WizardStepperStep => ({
      id: step.stepId(),
      label: step.label(),
      icon: step.icon(),
      allowBackNavigation: step.allowBackNavigation(),
    })),
  );

  constructor() {
    effect(() => {
      this.steps().forEach((step, index) => {
        step.stepId.set(`step-${index}`);
        step.isActive.set(index === this.currentStepIndex());
      });
    });
    guardUnsaved(this.shouldAlert);
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let seen = 0;
    afterRenderEffect(() => {
      const index = this.currentStepIndex();
      if (index === seen || !host.querySelector('[role="tabpanel"]')) return;
      seen = index;
      // The button that led here is gone, so the focus moves on; and the new step may begin above what was in sight.
      if (host.getBoundingClientRect().top < 0) host.scrollIntoView({ block: 'start' });
      if (document.activeElement === document.body) {
        host.querySelector<HTMLElement>('[role="tabpanel"]')?.focus({ preventScroll: true });
      }
    });
    const arrivals = this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      takeUntilDestroyed(),
    );
    afterNextRender(() => {
      this.record(0, true);
      arrivals.subscribe(({ urlAfterRedirects }) => this.follow(urlAfterRedirects));
    });
  }

  nextStep(): void {
    this.goToStep(this.currentStepIndex() + 1);
  }

  /** Shows a step, and never asks about unsaved entries. */
  goToStep(index: number): void {
    this.show(index);
  }

  /**
   * Shows a step; before it goes back to the first one, it asks about unsaved entries.
   * @returns whether the user agreed
   */
  navigateToStep(index: number): boolean {
    if (index === 0 && !this.confirmNavigation()) return false;
    this.show(index);
    return true;
  }

  restart(): void {
    if (this.navigateToStep(0)) this.reset.emit();
  }

  confirmNavigation(): boolean {
    if (!this.shouldAlert()) return true;
    return window.confirm(this.unsavedChangesMessage() ?? this.translate.instant('unsaved.goOn'));
  }

  /** Where only the first step is open, going back there is a new beginning. */
  protected press(index: number): void {
    const isRestart = index === 0 && this.currentStep()?.allowBackNavigation() === WizardBackNavigation.RestartOnly;
    if (isRestart) this.restart();
    else this.navigateToStep(index);
  }

  private show(index: number): void {
    if (index < 0 || index >= this.steps().length) return;
    // The browser can't lead to a step that lies ahead, so only a step forward gets an entry of its own.
    const isForward = index > this.currentStepIndex();
    this.currentStepIndex.set(index);
    this.record(index, !isForward);
  }

  /** Shows the earlier step that the address names. If that isn't open, the address names the present one again. */
  private follow(address: string): void {
    const index = Number(this.router.parseUrl(address).queryParams['step']);
    const current = this.currentStepIndex();
    if (index === current) return;
    const isOpen = index < current && this.currentStep()?.allowBackNavigation() === WizardBackNavigation.All;
    if (isOpen) this.currentStepIndex.set(index);
    else this.record(current, true);
  }

  private record(step: number, replaceUrl: boolean): void {
    void this.router.navigate([], {
      relativeTo: this.route,
      queryParams: { step },
      queryParamsHandling: 'merge',
      replaceUrl,
    });
  }

  // No screen asks for what follows yet

  previousStep(): void {
    if (this.currentStepIndex() > 0) this.navigateToStep(this.currentStepIndex() - 1);
  }

  goToFinalStep(): void {
    this.goToStep(this.steps().length - 1);
  }

  navToBackUrl(): void {
    const target = this.backUrl();
    if (!this.confirmNavigation() || !target) return;
    const path = typeof target === 'string' ? [target] : target;
    void this.router.navigate([...path], { queryParams: this.backUrlQueryParams() });
  }

  /** For a guard of the page; `unsavedGuard` asks by itself. */
  canDeactivate(): boolean {
    return this.confirmNavigation();
  }
}
