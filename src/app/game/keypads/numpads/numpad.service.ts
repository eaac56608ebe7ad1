import { BreakpointObserver } from '@angular/cdk/layout';
import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import { KeypadMode } from './keypad-mode';

/** Height and width in pixels. */
export type UnitSize = [height: number, width: number];

/**
 * How an answer unit fills its container: it takes the whole width where the container is tall enough, and the whole
 * height elsewhere.
 */
interface SizeRule {
  /** Whether the unit takes the whole width of a container with this height ÷ width. */
  widthDecides(ratio: number): boolean;
  /** Multiplied by the unit's width this gives its height; `widthFactor` gives the width for a height. */
  heightFactor: number;
  widthFactor: number;
  /**
   * Pixels to leave free, one pair for units that take the whole width and one for those that take the whole height.
   */
  margins?: Margins;
  /** Other margins for the play screen of computers and tablets, where it needs them. */
  desktopMargins?: Margins;
}

interface Margins {
  byWidth?: UnitSize;
  byHeight?: UnitSize;
}

const above = (limit: number) => (ratio: number) => ratio > limit;
const from = (limit: number) => (ratio: number) => ratio >= limit;

const classic = {
  wide: {
    widthDecides: above(1.173),
    heightFactor: 1.243,
    widthFactor: 0.8,
    desktopMargins: { byWidth: [4, 4], byHeight: [2, 0] },
  },
  narrow: { widthDecides: from(1.478), heightFactor: 1.46, widthFactor: 0.65 },
  withoutNumpad: { widthDecides: above(0.42), heightFactor: 0.415, widthFactor: 2.4 },
} satisfies Record<string, SizeRule>;

/**
 * Rules for Jamming and the Soundcheck family. While the running score is hidden, their frame is lower and the next
 * rules hold.
 */
const questions = {
  wide: {
    widthDecides: above(1.25),
    heightFactor: 1.243,
    widthFactor: 0.8,
    desktopMargins: { byHeight: [4, 0] },
  },
  narrow: { widthDecides: above(1.49), heightFactor: 1.48, widthFactor: 0.67, margins: { byHeight: [2, 2] } },
  withoutNumpad: { widthDecides: above(0.42), heightFactor: 0.4, widthFactor: 2.4 },
} satisfies Record<string, SizeRule>;

const questionsWithoutScore = {
  wide: {
    widthDecides: above(1.176),
    heightFactor: 1.153,
    widthFactor: 0.85,
    desktopMargins: { byHeight: [4, 0] },
  },
  narrow: { widthDecides: above(1.4), heightFactor: 1.39, widthFactor: 0.72 },
  withoutNumpad: { widthDecides: above(0.42), heightFactor: 0.33, widthFactor: 3 },
} satisfies Record<string, SizeRule>;

/** Decides whether the number pad is drawn, and how large the answer unit is in the room that a play screen has. */
@Service()
export class NumpadService {
  private readonly store = inject(AppStore);
  private readonly mobile = inject(MobileService);
  private readonly breakpoints = inject(BreakpointObserver);

  /** Windows up to 767 px wide get the answer unit in its form for phones. */
  readonly narrow = toSignal(this.breakpoints.observe('(max-width: 767px)').pipe(map(({ matches }) => matches)), {
    requireSync: true,
  });
  /** Whether the device has a keyboard. A large tablet counts as a computer only while it lies on its side. */
  private readonly hasOtherKeys = toSignal(
    this.breakpoints.observe('(min-width: 1200px)').pipe(map(() => this.mobile.hasPhysicalKeyboard())),
    { requireSync: true },
  );

  /** Whoever has no keyboard keeps the pad, even with the setting that hides it. */
  get shouldShowNumpad(): boolean {
    return !this.hasOtherKeys() || !this.store.settings.hideNumpad;
  }

  /** The size of the answer unit for the play screen of computers and tablets. */
  setDesktopHeightAndWidth(height: number, width: number, mode: KeypadMode): UnitSize {
    const rule = this.ruleOf(mode);
    return sizeOf({ ...rule, margins: rule.desktopMargins ?? rule.margins }, height, width);
  }

  /** The size of the answer unit for the play screen of phones. */
  setMobileHeightAndWidth(height: number, width: number, mode: KeypadMode): UnitSize {
    const rule = this.ruleOf(mode);
    // Without its pad, the frame of phones is a little taller for its width than that of other devices.
    const taller = rule === questions.withoutNumpad && this.narrow();
    return sizeOf(taller ? { ...rule, heightFactor: 0.42 } : rule, height, width);
  }

  private ruleOf(mode: KeypadMode): SizeRule {
    const { hideScoring } = this.store.settings;
    const rules = mode === KeypadMode.Classic ? classic : hideScoring ? questionsWithoutScore : questions;
    if (!this.shouldShowNumpad) return rules.withoutNumpad;
    return this.narrow() ? rules.narrow : rules.wide;
  }
}

function sizeOf(rule: SizeRule, height: number, width: number): UnitSize {
  const { heightFactor, widthFactor, margins } = rule;
  const byWidth = rule.widthDecides(height / width);
  const [marginHeight, marginWidth] = (byWidth ? margins?.byWidth : margins?.byHeight) ?? [0, 0];
  const unitHeight = (byWidth ? heightFactor * width : height) - marginHeight;
  const unitWidth = (byWidth ? width : widthFactor * height) - marginWidth;
  // The factors are rounded, so a unit may come out a little larger than its container.
  const shrink = Math.min(1, height / unitHeight, width / unitWidth);
  return shrink < 1 && shrink > 0 ? [unitHeight * shrink, unitWidth * shrink] : [unitHeight, unitWidth];
}
