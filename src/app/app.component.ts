import { Component } from '@angular/core';
import { environment } from '#env';
import { probe } from '#app/core/probe';

@Component({ selector: 'qlv-root', template: `<h1>Quilvo {{ p }}</h1>` })
export class AppComponent {
  protected readonly p = probe + environment.production;
}
