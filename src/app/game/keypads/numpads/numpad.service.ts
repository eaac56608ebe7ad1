import { BreakpointObserver } from '@angular/cdk/layout';
import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import { KeypadMode } from './keypad-mode';

/** Height and width in pixels. */
export type UnitSize = [height: number, width: number];

/** How an answer unit fills its container: as wide as the container where that is tall enough, else as tall. */
interface SizeRule {
  /** Whether the width decides, by the container's height ÷ width. */
  widthDecides(ratio: number): boolean;
  /** Height of the unit for its width, and the other way round. */
  heightFactor: number;
  widthFactor: number;
  /** Pixels that stay free where the width decides, and where the height does. */
  margins?: Margins;
  /** The same on the play screen of computers and tablets, where it differs. */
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

/** Jamming and the Soundcheck family, whose frame is lower without the running score. */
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

  /** Up to 767 px the answer unit has its form for phones. */
  readonly narrow = toSignal(this.breakpoints.observe('(max-width: 767px)').pipe(map(({ matches }) => matches)), {
    requireSync: true,
  });
  /** A large tablet counts as a computer only while it lies on its side. */
  private readonly hasOtherKeys = toSignal(
    this.breakpoints.observe('(min-width: 1200px)').pipe(map(() => this.mobile.hasPhysicalKeyboard())),
    { requireSync: true },
  );

  /** Whoever has no other keys keeps the pad, whatever the setting says. */
  get shouldShowNumpad(): boolean {
    return !this.hasOtherKeys() || !this.store.settings.hideNumpad;
  }

  /** For the play screen of computers and tablets. */
  setDesktopHeightAndWidth(height: number, width: number, mode: KeypadMode): UnitSize {
    const rule = this.ruleOf(mode);
    return sizeOf({ ...rule, margins: rule.desktopMargins ?? rule.margins }, height, width);
  }

  /** For the play screen of phones. */
  setMobileHeightAndWidth(height: number, width: number, mode: KeypadMode): UnitSize {
    const rule = this.ruleOf(mode);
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
  // Between two rules a unit may come out larger than its container.
  const shrink = Math.min(1, height / unitHeight, width / unitWidth);
  return shrink < 1 && shrink > 0 ? [unitHeight * shrink, unitWidth * shrink] : [unitHeight, unitWidth];
}
