import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { FocusResetService } from './focus-reset.service';

@Component({ template: '' })
class Page {}

it('starts a new page on its toolbar, and leaves the focus alone otherwise', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', component: Page }])] });
  const router = TestBed.inject(Router);
  document.body.innerHTML = '<qlv-toolbar-student></qlv-toolbar-student><button></button><input />';
  const [toolbar, button, field] = [...document.body.children] as HTMLElement[];
  const goFrom = async (element: HTMLElement, url: string) => {
    element.focus();
    await router.navigateByUrl(url);
    await new Promise((resolve) => setTimeout(resolve, 110));
    return document.activeElement;
  };
  TestBed.inject(FocusResetService).init();

  expect(await goFrom(button, '/one')).toBe(toolbar);
  expect(toolbar.hasAttribute('tabindex')).toBe(false);
  expect(await goFrom(button, '/one?t=charts')).toBe(button);
  expect(await goFrom(field, '/two')).toBe(field);
  document.body.innerHTML = '';
});
