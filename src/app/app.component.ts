/*
 * The application's root component, whose fixed template shows a single heading.
 */
import { Component } from '@angular/core';

@Component({ selector: 'qlv-root', template: `<h1>Quilvo</h1>` })
export class AppComponent {}
