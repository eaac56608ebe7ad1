/*
 * Draws a grid of native radio buttons, each stretched invisibly over its icon, so a click
 * anywhere on the icon selects it. The shared `name` makes the browser treat them as one group,
 * which is where the arrow keys come from. A change writes the icon's name to `iconName`, and the
 * frame and check mark follow from that value alone.
 */
import { Component, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { battleIcons, pngBattleIcon, svgBattleIcon } from '#app/kit/dv/icons/battle-icon';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The battle icons, of which one is chosen. The arrow keys move the choice. */
@Component({
  selector: 'qlv-battle-icon-grid',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    <div role="radiogroup" [attr.aria-label]="'competition.selectIcon' | translate">
      @for (icon of icons; track icon.name) {
        @let chosen = icon.name === iconName();
        <label [class.chosen]="chosen">
          <input
            type="radio"
            name="battle-icon"
            [attr.aria-label]="icon.label | translate"
            [checked]="chosen"
            (change)="iconName.set(icon.name)"
          />
          <dv-icon imageAlt="" [svgIcon]="icon.svg" [imageIcon]="icon.png" [size]="72" />
          @if (chosen) {
            <dv-icon class="check" svgIcon="circle_check" [size]="24" />
          }
        </label>
      }
    </div>
  `,
  styles: `
    div {
      display: grid;
      grid-template-columns: repeat(auto-fill, 78px);
      justify-content: space-between;
      gap: var(--space-1);
    }
    label {
      position: relative;
      display: flex;
      padding: 3px;
      border-radius: var(--radius-lg);
    }
    .chosen {
      box-shadow: 0 0 0 3px var(--mark) inset;
    }
    input {
      position: absolute;
      inset: 0;
      z-index: 1;
      inline-size: 100%;
      block-size: 100%;
      margin: 0;
      border-radius: inherit;
      appearance: none;
      cursor: pointer;
    }
    .check {
      position: absolute;
      inset-block-start: -2px;
      inset-inline-end: -2px;
      border-radius: var(--radius-full);
      background: var(--surface);
    }
  `,
})
export class BattleIconGridComponent {
  /**
   * A two-way binding that holds the full name of the icon. Undefined, or a name that isn't in the
   * list, leaves every radio button unchecked.
   */
  readonly iconName = model<string | undefined>();

  /**
   * Built once, as the list of icons is fixed. Only the translation key drops "Tournaments": a
   * name like "xTournaments" gives "competition.icons.x", while the pictures and the chosen value
   * use the whole name.
   */
  protected readonly icons = battleIcons.map((name) => ({
    name,
    label: `competition.icons.${name.replace('Tournaments', '')}`,
    svg: svgBattleIcon(name),
    png: pngBattleIcon(name),
  }));
}
