/*
 * Puts a card beside fields that change its inputs while it is on show. One signal, values, holds
 * the state: the fields write to it through a two-way binding, and the template reads its entries
 * by name and converts them to the type that the card's input takes. The names in the field list,
 * the signal and the template must therefore agree.
 */
import { Component, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CardComponent } from '#app/kit/cards/card.component';
import { ExampleFieldsComponent, type ExampleField, type ExampleValue } from './example-fields.component';
import { AdminGuiExampleHolderComponent } from './admin-gui-example-holder.component';

const switches = ['margin', 'fullscreenLink', 'flat', 'borderRadius', 'restricted'];

@Component({
  selector: 'qlv-admin-gui-card',
  imports: [AdminGuiExampleHolderComponent, CardComponent, ExampleFieldsComponent, MatButton],
  template: `
    <qlv-admin-gui-example-holder title="qlv-card">
      <qlv-card
        example
        [cardTitle]="'' + values()['title']"
        [icon]="'' + values()['icon']"
        [loading]="!!values()['loading']"
        [toolbarHeight]="+(values()['toolbarHeight'] ?? 0) || undefined"
        [margin]="!!values()['margin']"
        [fullscreenLink]="!!values()['fullscreenLink']"
        [flat]="!!values()['flat']"
        [borderRadius]="!!values()['borderRadius']"
        [restricted]="!!values()['restricted']"
      >
        <span class="gap" toolbar></span>
        <button matButton="elevated" type="button" toolbar>Random btn</button>
        <h3>A title</h3>
        Any content can go in here
      </qlv-card>
      <qlv-example-fields inputs [fields]="fields" [(values)]="values" />
    </qlv-admin-gui-example-holder>
  `,
  styles: `
    .gap {
      flex: 1;
    }
  `,
})
export class AdminGuiCardComponent {
  protected readonly fields: ExampleField[] = [
    { name: 'title', kind: 'text' },
    { name: 'icon', kind: 'text' },
    { name: 'loading', kind: 'switch' },
    { name: 'toolbarHeight', kind: 'text' },
    ...switches.map((name): ExampleField => ({ name, kind: 'switch' })),
  ];
  /**
   * toolbarHeight has no entry at first: undefined ?? 0 gives 0, and 0 || undefined hands the card
   * undefined. Typing 64 gives the number 64, while a text that is no number gives NaN, which ends
   * as undefined too.
   */
  protected readonly values = signal<Record<string, ExampleValue>>({
    title: 'Card title',
    icon: 'star',
    loading: false,
    margin: false,
    fullscreenLink: true,
    flat: false,
    borderRadius: true,
    restricted: false,
  });
}
