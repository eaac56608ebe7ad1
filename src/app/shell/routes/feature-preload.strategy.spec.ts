import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { of } from 'rxjs';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { FeaturePreloadStrategy } from './feature-preload.strategy';

describe('pages of the main menu', () => {
  const load = vi.fn(() => of(undefined));
  const pupil = { isLoggedIn: true, isStudent: true, orgType: 'org', fullHeight: false };
  const preload = (user: object) => {
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: '**', children: [] }]), { provide: AuthService, useValue: {} }],
    });
    Object.assign(TestBed.inject(AppStore), user);
    TestBed.inject(FeaturePreloadStrategy)
      .preload({ data: { menuOf: ['student'] } }, load)
      .subscribe();
  };

  beforeEach(() => {
    load.mockClear();
    vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearInterval', 'clearTimeout', 'Date'] });
  });
  afterEach(() => vi.useRealTimers());

  it('are fetched once the line has been quiet for a second', async () => {
    preload(pupil);
    await vi.advanceTimersByTimeAsync(500);
    expect(load).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1000);
    expect(load).toHaveBeenCalledOnce();
  });

  it.each([
    ['without a connection', { offline: true }],
    ['in a game', { fullHeight: true }],
    ['for somebody with another menu', { isStudent: false, isManager: true }],
  ])('are not fetched %s', async (_when, state) => {
    preload({ ...pupil, ...state });
    await vi.advanceTimersByTimeAsync(5000);
    expect(load).not.toHaveBeenCalled();
  });

  it('leave the line to whoever goes to another page meanwhile', async () => {
    preload(pupil);
    await TestBed.inject(Router).navigateByUrl('/elsewhere');
    await vi.advanceTimersByTimeAsync(5000);
    expect(load).not.toHaveBeenCalled();
  });
});
