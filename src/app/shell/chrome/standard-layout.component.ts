import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

@Component({ selector: 'qlv-standard-layout', imports: [RouterOutlet], template: `<router-outlet />` })
export class StandardLayoutComponent {}
