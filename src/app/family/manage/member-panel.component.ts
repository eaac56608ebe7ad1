import { Component, computed, ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { fullName } from '#app/family/data/member-draft';
import { PinBoxesComponent } from '#app/family/pin/pin-boxes.component';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/**
 * A member's row, which opens. Its head has buttons of its own, so it can't be one large button. Instead, the name is a
 * button that reaches over the whole head, beneath the others.
 */
@Component({
  selector: 'qlv-member-panel',
  imports: [AvatarComponent, ButtonSpinnerComponent, DvIconComponent, MatButton, PinBoxesComponent, TranslatePipe],
  templateUrl: './member-panel.component.html',
  styleUrl: './member-panel.component.scss',
  host: { class: 'paper', role: 'group', '[attr.aria-label]': 'name()', '[class.adult]': 'kind() === "adult"' },
})
export class MemberPanelComponent {
  readonly member = input.required<FamilyMember>();
  /** Only the service's staff see a "pupil" here, in a school's account. */
  readonly kind = input.required<'adult' | 'child' | 'tutee' | 'pupil'>();
  readonly open = input(false);
  /** The id of the child to whom the device is being switched. */
  readonly switchLoading = input<number | null>(null);

  readonly toggled = output<void>();
  readonly switched = output<void>();
  readonly shared = output<void>();

  readonly element = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly opener = viewChild.required<ElementRef<HTMLElement>>('opener');

  protected readonly name = computed(() => fullName(this.member()));
  protected readonly isSwitching = computed(() => this.switchLoading() === Number(this.member().id));
  protected readonly showPin = signal(false);

  focus(): void {
    this.opener().nativeElement.focus();
  }
}
