/*
 * Checks how the Jamming preview hands choices to the store and to the service, on fake timers
 * instead of real waiting. The services around it are mocks while the store is injected as it is,
 * so a test reads the current choice from the store and the sent ones from the calls of the mock.
 * The settings have to be in the store before the component is created, because its constructor
 * already looks at them.
 */
import { TestBed } from '@angular/core/testing';
import { UserService } from '#app/core/domain/users/user.service';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { AppStore } from '#app/core/state/app.store';
import type { JammingChoice } from '#app/core/state/user-settings';
import { JammingTablesService } from '#app/play/modes/jamming/jamming-tables.service';
import { Play2PreviewJammingComponent } from './play2-preview-jamming.component';

/** Members of the component that its template calls. */
interface Choices {
  updateOperators(multiplication: boolean, division: boolean): void;
  updateAmount(amount: number): void;
  updateTables(tables: number[]): void;
  disabledTables(): readonly number[];
}

describe('Play2PreviewJammingComponent', () => {
  const saveGeneralSetting = vi.fn();
  const closedTables = vi.fn();
  const chosen: JammingChoice = { multiplication: true, division: true, tables: [5, 7], amount: 10 };
  let store: AppStore;

  // Without an argument the component finds no choice and falls back to its default. Advancing by
  // 0 ms lets the promise of the closed tables settle before a test goes on.
  async function open(jammin?: JammingChoice) {
    store.settings = { ...store.settings, jammin };
    const fixture = TestBed.createComponent(Play2PreviewJammingComponent);
    fixture.componentRef.setInput('selectedGame', {});
    await vi.advanceTimersByTimeAsync(0);
    // The cast goes by way of unknown because the members are protected in the component.
    return { fixture, choices: fixture.componentInstance as unknown as Choices };
  }
  // Drops the first argument of each call, the name of the setting.
  const saved = () => saveGeneralSetting.mock.calls.map(([, choice]) => choice as JammingChoice);

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    // clearAllMocks forgets calls but not implementations, so the usual answers are set anew for
    // each test.
    saveGeneralSetting.mockResolvedValue(null);
    closedTables.mockResolvedValue([]);
    TestBed.configureTestingModule({
      providers: [
        { provide: UserService, useValue: { saveGeneralSetting } },
        { provide: JammingTablesService, useValue: { closedTables } },
        { provide: ErrorReportService, useValue: { addBreadcrumb: vi.fn() } },
      ],
    });
    // An empty template spares the tests the child components and what those inject; the methods
    // are called directly.
    TestBed.overrideComponent(Play2PreviewJammingComponent, { set: { template: '', imports: [] } });
    // The first inject builds the test module, so providers and overrides have to be in place by
    // now.
    store = TestBed.inject(AppStore);
    store.user = { id: 1 };
    store.isLoggedIn = true;
  });

  afterEach(() => vi.useRealTimers());

  it('gives the game its first choice at once, and saves it when it has come to rest', async () => {
    const { choices } = await open();
    expect(store.settings.jammin).toEqual({ multiplication: true, division: true, tables: [10], amount: 10 });
    choices.updateTables([3]);
    choices.updateAmount(20);
    choices.updateOperators(false, false);
    // Each change starts the wait of 2000 ms again, so the default and the three choices end in
    // one save. At 1999 ms nothing may have been sent; one more millisecond sends the latest
    // state, in which two refused operators have become both.
    await vi.advanceTimersByTimeAsync(1999);
    expect(saved()).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    expect(saved()).toEqual([{ multiplication: true, division: true, tables: [3], amount: 20 }]);
  });

  it('saves on leaving what has not reached the service', async () => {
    const { fixture, choices } = await open(chosen);
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    // Only the first save fails. The choice then still counts as unsaved, so destroying the
    // component sends it a second time.
    saveGeneralSetting.mockRejectedValueOnce(new Error('503'));
    choices.updateAmount(30);
    await vi.advanceTimersByTimeAsync(2000);
    fixture.destroy();
    await vi.advanceTimersByTimeAsync(0);
    expect(saved()).toEqual([
      { ...chosen, amount: 30 },
      { ...chosen, amount: 30 },
    ]);
  });

  it('takes out tables that are too easy, for multiplication only', async () => {
    closedTables.mockResolvedValue([5]);
    const { fixture, choices } = await open(chosen);
    expect(choices.disabledTables()).toEqual([5]);
    expect(store.settings.jammin?.tables).toEqual([7]);
    // Division alone opens every table again, so 5 can be chosen; switching multiplication back on
    // takes it out once more.
    choices.updateOperators(false, true);
    expect(choices.disabledTables()).toEqual([]);
    choices.updateTables([5, 7]);
    choices.updateOperators(true, true);
    expect(store.settings.jammin?.tables).toEqual([7]);
    // Leaving before the 2000 ms are over cancels the timer and saves at once, hence a single call
    // with the final choice.
    fixture.destroy();
    await vi.advanceTimersByTimeAsync(0);
    expect(saved()).toEqual([{ ...chosen, tables: [7] }]);
  });
});
