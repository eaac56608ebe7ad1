/*
 * Runs the focus service against a real router and a hand-built page with a toolbar, a main region
 * and a dialog. A helper focuses an element, navigates, may move the focus at once, and returns
 * what has it after the service's delay. The cases share one document and one router, so each
 * address must have a path other than the last, except where only the query is meant to change.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, TitleStrategy } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { FocusResetService } from './focus-reset.service';
import { RouteTitle } from './page-title';

@Component({ template: '' })
class Page {}

it('starts a new page on its main region, which then bears its title, and leaves the focus alone otherwise', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', title: 'Shop', component: Page }]),
      provideTranslateService(),
      { provide: TitleStrategy, useExisting: RouteTitle },
    ],
  });
  const router = TestBed.inject(Router);
  document.body.innerHTML = `
    <qlv-toolbar-student><button id="menu"></button></qlv-toolbar-student>
    <div id="main" role="main"><button id="button"></button><input id="field" /><a id="link" href="/"></a></div>
    <div role="dialog"><button id="answer"></button></div>
  `;
  const [menu, main, button, field, link, answer] = document.body.querySelectorAll<HTMLElement>('[id]');
  const goFrom = async (element: HTMLElement, url: string, atOnceTo?: HTMLElement) => {
    element.focus();
    await router.navigateByUrl(url);
    atOnceTo?.focus();
    // A new page has a tenth of a second to put the focus somewhere itself.
    await new Promise((resolve) => setTimeout(resolve, 110));
    return document.activeElement;
  };
  // `init` takes the router's present path as its starting point, so it has to run before the
  // first navigation.
  TestBed.inject(FocusResetService).init();

  document.documentElement.scrollTop = 300;
  expect(await goFrom(button, '/one')).toBe(main);
  expect(document.documentElement.scrollTop).toBe(0);
  expect(main.getAttribute('aria-label')).toBe('Shop');
  // Moving the focus off the region fires its `blur`, which takes both attributes away again.
  button.focus();
  expect(main.hasAttribute('tabindex') || main.hasAttribute('aria-label')).toBe(false);
  expect(await goFrom(button, '/one?t=charts')).toBe(button);
  expect(await goFrom(field, '/two')).toBe(field);
  expect(await goFrom(button, '/three', link)).toBe(link);
  expect(await goFrom(button, '/four', menu)).toBe(menu);
  // The menu had the focus before the navigation as well, so being in a toolbar doesn't keep it
  // there.
  expect(await goFrom(menu, '/five')).toBe(main);
  expect(await goFrom(button, '/six', answer)).toBe(answer);
  expect(await goFrom(answer, '/seven')).toBe(answer);
  document.body.innerHTML = '';
});
