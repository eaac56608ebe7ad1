/*
 * Drives `qlv-loaded` through a host component whose resource is answered by hand, and checks what
 * stands on the page after each step. `open` creates the host; a test then settles the current
 * load through `page.call` and waits with `shows` for the text that should follow.
 */
import { Component, resource, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { Loaded } from './loaded.component';
import { UnsavedChanges } from './unsaved-changes';

@Component({
  imports: [Loaded],
  template: `
    <qlv-loaded>
      <ng-template [of]="laps" let-laps>
        <output>{{ laps.join() }}</output>
      </ng-template>
    </qlv-loaded>
  `,
})
class LapsComponent {
  readonly run = signal<number | undefined>(1);
  call!: { resolve(laps: number[]): void; reject(error: Error): void };
  readonly laps = resource({
    params: this.run,
    defaultValue: [],
    // Each load overwrites `call`, so a test can settle the latest one only, and must wait until
    // it has started.
    loader: () => new Promise<number[]>((resolve, reject) => (this.call = { resolve, reject })),
  });
}

describe('qlv-loaded', () => {
  function open() {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(LapsComponent);
    const find = (selector: string) => (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(selector);
    const shows = (expected: string | undefined) =>
      vi.waitFor(() => {
        TestBed.tick();
        // The sign of waiting wins over any text; `undefined` means that neither a value nor an
        // alert is there.
        expect(find('qlv-loading') ? 'waiting' : find('output, [role=alert]')?.textContent).toBe(expected);
      });
    return { page: fixture.componentInstance, find, shows };
  }

  it('keeps the value during a reload, but not for other parameters', async () => {
    const { page, find, shows } = open();
    await shows('waiting');
    page.call.resolve([1]);
    await shows('1');
    const output = find('output');

    page.laps.reload();
    await shows('1');
    page.call.resolve([1, 2]);
    await shows('1,2');
    // The same element shows that the template was updated, not built anew, which would lose what
    // is typed in it.
    expect(find('output')).toBe(output);

    page.run.set(2);
    await shows('waiting');
    // Without parameters the resource is idle.
    page.run.set(undefined);
    await shows(undefined);
  });

  it('keeps what is typed when a reload fails, and while it is tried again', async () => {
    const { page, find, shows } = open();
    await shows('waiting');
    page.call.resolve([1]);
    await shows('1');
    const output = find('output');
    let typed = true;
    TestBed.inject(UnsavedChanges).guard({ element: output!, hasChanges: () => typed, isSaving: () => false });
    page.laps.reload();
    await shows('1');
    page.call.reject(new Error('gone'));
    await vi.waitFor(() => expect(find('[role=alert]')).not.toBeNull());
    find('button')!.click();
    // After the failure the resource holds just its default `[]`; the 1 comes from the view that
    // was kept because something is typed.
    await shows('1');
    expect(find('output')).toBe(output);

    // This must come before the rejection: the component asks whether something is typed when the
    // resource's snapshot changes.
    typed = false;
    page.call.reject(new Error('gone'));
    await vi.waitFor(() => expect(find('output')).toBeNull());
  });

  it('tells a failure, in other words when offline, and tries again', async () => {
    const { page, find, shows } = open();
    await shows('waiting');
    page.call.reject(new Error('gone'));
    await shows('failure.notLoaded');
    TestBed.inject(NetworkStatusService).setOnline(false);
    await shows('failure.notLoadedOffline');

    find('button')!.click();
    // The default `[]` must not pass for a loaded, empty list here.
    await shows('waiting');
    page.call.resolve([3]);
    await shows('3');
  });
});
