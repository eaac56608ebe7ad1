/*
 * Checks the count behind rootClass with two components that share one signal: it goes from 2 to
 * 1, 0, 1 and 0.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { rootClass } from './root-class';

const wanted = signal(true);

@Component({ template: '' })
class Bar {
  constructor() {
    rootClass('barred', wanted);
  }
}

it('stays while one component still asks for it', () => {
  const barred = () => {
    // The class is set in an effect, which has to run before the root is read.
    TestBed.tick();
    return document.documentElement.classList.contains('barred');
  };
  const [first, second] = [TestBed.createComponent(Bar), TestBed.createComponent(Bar)];
  expect(barred()).toBe(true);
  first.destroy();
  expect(barred()).toBe(true);
  wanted.set(false);
  expect(barred()).toBe(false);
  wanted.set(true);
  expect(barred()).toBe(true);
  second.destroy();
  expect(barred()).toBe(false);
});
