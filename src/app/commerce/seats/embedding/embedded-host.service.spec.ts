/*
 * Checks which origins pass as host pages, and that the token leaves the address while the rest of
 * the query stays.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { EmbeddedHostService, isAllowedHostOrigin } from './embedded-host.service';

/**
 * One entry of each kind: with subdomains of any depth, a single host, and a full origin. Only the
 * last may use http or a port.
 */
const hosts = ['*.quilvo.example', 'staging.cogwick.example', 'http://localhost:4201'];

it.each([
  ['https://quilvo.example', true],
  ['https://shop.uk.quilvo.example', true],
  ['https://staging.cogwick.example', true],
  ['http://localhost:4201', true],
  ['http://quilvo.example', false],
  ['https://quilvo.example:8443', false],
  ['https://notquilvo.example', false],
  ['https://quilvo.example.attacker.example', false],
  ['https://a.staging.cogwick.example', false],
  ['https://stagingxcogwick.example', false],
  ['http://localhost:4202', false],
])('a page of %s may hear of a purchase: %s', (origin, allowed) => {
  expect(isAllowedHostOrigin(origin, hosts)).toBe(allowed);
});

@Component({ template: '' })
class Page {}

it('takes the token out of the address, also when another navigation brings it along', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: 'renew', component: Page }])] });
  const router = TestBed.inject(Router);
  // Comes before the first navigation, because the removal listens to the router's events.
  TestBed.inject(EmbeddedHostService).clearTokenFromAddress();
  await router.navigateByUrl('/renew?token=secret');
  await router.navigateByUrl('/renew?token=secret&step=0', { replaceUrl: true });
  // The removal is a navigation of its own that nobody awaits, hence the waiting.
  await vi.waitFor(() => expect(router.url).toBe('/renew?step=0'));
});
