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
  /** Pixels that are left free, first where the width decides, then where the height does. */
  margins?: [UnitSize, UnitSize];
}

const above = (limit: number) => (ratio: number) => ratio > limit;
const from = (limit: number) => (ratio: number) => ratio >= limit;
const none: UnitSize = [0, 0];

const classicWide: SizeRule = { widthDecides: above(1.173), heightFactor: 1.243, widthFactor: 0.8 };
const classicNarrow: SizeRule = { widthDecides: from(1.478), heightFactor: 1.46, widthFactor: 0.65 };
const withoutNumpad: SizeRule = { widthDecides: above(0.42), heightFactor: 0.415, widthFactor: 2.4 };

const questionsWide: SizeRule = { widthDecides: above(1.25), heightFactor: 1.243, widthFactor: 0.8 };
const questionsWideNoScore: SizeRule = { widthDecides: above(1.176), heightFactor: 1.153, widthFactor: 0.85 };
const questionsNarrow: SizeRule = {
  widthDecides: above(1.49),
  heightFactor: 1.48,
  widthFactor: 0.67,
  margins: [none, [2, 2]],
};
const questionsNarrowNoScore: SizeRule = { widthDecides: above(1.4), heightFactor: 1.39, widthFactor: 0.72 };
const questionsWithoutNumpad: SizeRule = { widthDecides: above(0.42), heightFactor: 0.4, widthFactor: 2.4 };
const questionsWithoutNumpadNoScore: SizeRule = { widthDecides: above(0.42), heightFactor: 0.33, widthFactor: 3 };

/** Decides whether the number pad is drawn, and how large the answer unit is in the room that a play screen has. */
@Service()
export class NumpadService {
  private readonly store = inject(AppStore);
  private readonly mobile = inject(MobileService);

  /** Up to 767 px the answer unit has its form for phones. */
  readonly narrow = toSignal(
    inject(BreakpointObserver)
      .observe('(max-width: 767px)')
      .pipe(map(({ matches }) => matches)),
    { requireSync: true },
  );

  /** Whoever has no other keys keeps the pad, whatever the setting says. */
  get shouldShowNumpad(): boolean {
    return !this.mobile.hasPhysicalKeyboard() || !this.store.settings.hideNumpad;
  }

  /** For the play screen of computers and tablets, which keeps a margin around the unit. */
  setDesktopHeightAndWidth(height: number, width: number, mode: KeypadMode): UnitSize {
    const rule = this.ruleOf(mode);
    if (rule === classicWide)
      return sizeOf(
        {
          ...rule,
          margins: [
            [4, 4],
            [2, 0],
          ],
        },
        height,
        width,
      );
    const fullHeight = rule === questionsWide || rule === questionsWideNoScore;
    return sizeOf(fullHeight ? { ...rule, margins: [none, [4, 0]] } : rule, height, width);
  }

  /** For the play screen of phones. */
  setMobileHeightAndWidth(height: number, width: number, mode: KeypadMode): UnitSize {
    const rule = this.ruleOf(mode);
    const tall = rule === questionsWithoutNumpad && this.narrow();
    return sizeOf(tall ? { ...rule, heightFactor: 0.42 } : rule, height, width);
  }

  private ruleOf(mode: KeypadMode): SizeRule {
    const narrow = this.narrow();
    if (mode === KeypadMode.Classic) {
      if (!this.shouldShowNumpad) return withoutNumpad;
      return narrow ? classicNarrow : classicWide;
    }
    const { hideScoring } = this.store.settings;
    if (!this.shouldShowNumpad) return hideScoring ? questionsWithoutNumpadNoScore : questionsWithoutNumpad;
    if (narrow) return hideScoring ? questionsNarrowNoScore : questionsNarrow;
    return hideScoring ? questionsWideNoScore : questionsWide;
  }
}

function sizeOf(
  { widthDecides, heightFactor, widthFactor, margins }: SizeRule,
  height: number,
  width: number,
): UnitSize {
  const byWidth = widthDecides(height / width);
  const [marginHeight, marginWidth] = margins?.[byWidth ? 0 : 1] ?? none;
  const unitHeight = (byWidth ? heightFactor * width : height) - marginHeight;
  const unitWidth = (byWidth ? width : widthFactor * height) - marginWidth;
  // Between two rules a unit may come out larger than its container.
  const shrink = Math.min(1, height / unitHeight, width / unitWidth);
  return shrink < 1 && shrink > 0 ? [unitHeight * shrink, unitWidth * shrink] : [unitHeight, unitWidth];
}
