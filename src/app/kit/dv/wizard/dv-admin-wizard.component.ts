import { Location } from '@angular/common';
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
import { ActivatedRoute, NavigationEnd, NavigationStart, type Params, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvPage2Component } from '#app/kit/dv/pages/dv-page2.component';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { DvAdminWizardStepperComponent, type WizardStepperStep } from './dv-admin-wizard-stepper.component';
import { DvWizardStepComponent, WizardBackNavigation } from './dv-wizard-step.component';

/**
 * A flow of several steps, one of them shown. The address names the step, but the wizard always opens at the first one.
 * The browser's Back leads to the step before, as far as the present one allows. The host tells the wizard when to move
 * on, and whether there are entries that could be lost; a route with `unsavedGuard` then asks before it is left.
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
        (stepClick)="navigateToStep($event)"
      />
      @if (loading()) {
        <qlv-loading />
      } @else {
        <ng-content />
      }
    </dv-page2>
  `,
  host: { '[attr.title]': 'null' },
})
export class DvAdminWizardComponent {
  private readonly location = inject(Location);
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

  // No form inside has a native event of this name that could be mixed up with it.
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly reset = output<void>();

  readonly currentStepIndex = signal(0);
  /** The steps in this page's entries of the browser's history, the present one last. */
  private readonly trail = [0];
  private readonly steps = contentChildren(DvWizardStepComponent);
  private readonly shouldAlert = computed(() => this.enableUnsavedChangesAlert() && this.hasChanges());
  protected readonly currentStepId = computed(() => this.steps()[this.currentStepIndex()]?.stepId() ?? '');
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
    afterNextRender(() => this.record(0, true));
    let isByBrowser = false;
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationStart) isByBrowser = event.navigationTrigger === 'popstate';
      else if (event instanceof NavigationEnd && isByBrowser) {
        this.follow(Number(this.router.parseUrl(event.urlAfterRedirects).queryParams['step']));
      }
    });
  }

  nextStep(): void {
    this.goToStep(this.currentStepIndex() + 1);
  }
  previousStep(): void {
    if (this.currentStepIndex() > 0) this.navigateToStep(this.currentStepIndex() - 1);
  }
  goToFinalStep(): void {
    this.goToStep(this.steps().length - 1);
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

  navToBackUrl(): void {
    const target = this.backUrl();
    if (!this.confirmNavigation() || !target) return;
    const path = typeof target === 'string' ? [target] : target;
    void this.router.navigate([...path], { queryParams: this.backUrlQueryParams() });
  }

  /** Tells the guard of the page whether the page may be left. */
  canDeactivate(): boolean {
    return this.confirmNavigation();
  }

  confirmNavigation(): boolean {
    if (!this.shouldAlert()) return true;
    return window.confirm(this.unsavedChangesMessage() ?? this.translate.instant('unsaved.goOn'));
  }

  private show(index: number): void {
    if (index < 0 || index >= this.steps().length) return;
    const isBack = index < this.currentStepIndex();
    this.currentStepIndex.set(index);
    const place = this.trail.indexOf(index);
    if (isBack && place >= 0) return this.goTo(place);
    if (isBack) this.trail.pop();
    this.trail.push(index);
    this.record(index, isBack);
  }

  /** Goes back in the browser's history to one of this page's entries. */
  private goTo(place: number): void {
    const entries = place + 1 - this.trail.length;
    this.trail.length = place + 1;
    if (entries) this.location.historyGo(entries);
  }

  /** Follows the browser's Back, after which the address names an earlier step. */
  private follow(index: number): void {
    const current = this.currentStepIndex();
    const { length } = this.trail;
    const place = this.trail.indexOf(index);
    if (index === current) return;
    // What lies ahead has to be reached through the steps in between.
    if (place < 0 || index > current) return this.location.historyGo(-1);
    const policy = this.steps()[current].allowBackNavigation();
    const isOpen = policy === WizardBackNavigation.All || (policy === WizardBackNavigation.RestartOnly && index === 0);
    if (isOpen) {
      this.trail.length = place + 1;
      this.currentStepIndex.set(index);
    } else if (current < this.steps().length - 1) this.location.historyGo(length - 1 - place);
    // When all is done, Back leads to the page before.
    else this.location.historyGo(-place - 1);
  }

  private record(step: number, replaceUrl: boolean): void {
    void this.router.navigate([], {
      relativeTo: this.route,
      queryParams: { step },
      queryParamsHandling: 'merge',
      replaceUrl,
    });
  }
}
