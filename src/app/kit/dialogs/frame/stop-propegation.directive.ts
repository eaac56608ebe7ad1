import { Directive } from '@angular/core';

/** For buttons inside clickable headers: their clicks go no further. */
@Directive({ selector: '[qlvStopPropegation]', host: { '(click)': '$event.stopPropagation()' } })
export class StopPropegationDirective {}
