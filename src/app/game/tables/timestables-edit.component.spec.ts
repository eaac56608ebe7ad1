/*
 * Runs the editor with the real ActiveTablesService, while the API call, the tables of the class
 * and the alert are mocked. A tap clicks a button, the component writes the new list into the
 * store and saves it, and the helper then feeds the store's user back into the inputs. Lists come
 * out in the order in which the buttons are offered, not in the order of the taps.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { TimestablesEditComponent } from './timestables-edit.component';

describe('TimestablesEditComponent', () => {
  const sendTables = vi.fn();
  const alert = vi.fn();
  const tablesOfBands = vi.fn((): number[] => [2, 3]);
  let store: AppStore;

  /** As the Garage preview places it: what is saved comes back through the store. */
  async function edit(activeTables: number[], all20 = false) {
    store = TestBed.inject(AppStore);
    store.user = { id: 7, activeTables } as AppStore['user'];
    const fixture = TestBed.createComponent(TimestablesEditComponent);
    fixture.componentRef.setInput('all20', all20);
    // Reads the store anew each time, because a save replaces `store.user`. The component compares
    // the returning array by identity with the one it wrote; a copy would count as a new list from
    // outside and reset the choice.
    const show = async () => {
      fixture.componentRef.setInput('user', store.user);
      fixture.componentRef.setInput('activeTables', store.user?.activeTables);
      await fixture.whenStable();
    };
    await show();
    const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
    const button = (table: number) => buttons.find(({ textContent }) => textContent?.trim() === String(table))!;
    return {
      tap: async (table: number) => {
        button(table).click();
        await show();
      },
      chosen: () =>
        buttons.filter(({ ariaPressed }) => ariaPressed === 'true').map((found) => Number(found.textContent)),
    };
  }

  beforeEach(() => {
    vi.clearAllMocks();
    // Clearing the mocks forgets their calls but keeps their implementations, so this also
    // replaces the hand-resolved promises of the first test.
    sendTables.mockResolvedValue(null);
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: UserApi, useValue: { sendTables } },
        { provide: FamilyStore, useValue: {} },
        { provide: UserStatsService, useValue: { tablesOfBands } },
        { provide: MessageService, useValue: { alert } },
      ],
    });
  });

  it('keeps every tap while earlier ones are still being saved, and then saves only the newest list', async () => {
    const answers: (() => void)[] = [];
    // Each request stays open until the test calls its resolver. [2, 3] goes out first, while [10,
    // 2, 3] and [10, 2, 5, 3] queue behind it. Once the first is answered, the middle list is no
    // longer the latest and is skipped, which leaves two requests.
    sendTables.mockImplementation(() => new Promise<void>((resolve) => answers.push(resolve)));
    const editor = await edit([2]);
    await editor.tap(3);
    await editor.tap(10);
    await editor.tap(5);
    answers[0]();
    await vi.waitFor(() => expect(answers).toHaveLength(2));
    answers[1]();
    await vi.waitFor(() => expect(sendTables.mock.settledResults).toHaveLength(2));
    expect(sendTables.mock.calls).toEqual([
      [[2, 3], 7],
      [[10, 2, 5, 3], 7],
    ]);
    expect(editor.chosen()).toEqual([10, 2, 5, 3]);
    expect(store.userStats.scheduledTables).toEqual([10, 2, 5, 3]);
  });

  it('sets those up to 12 when none is left, and begins anew with the next tap', async () => {
    const editor = await edit([2], true);
    await editor.tap(2);
    // The store holds the full list while the choice stays empty, so the tap on 4 gives [4] rather
    // than the full list without 4.
    expect(editor.chosen()).toEqual([]);
    expect(store.userStats.scheduledTables).toEqual([10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12]);
    await editor.tap(4);
    expect(store.userStats.scheduledTables).toEqual([4]);
  });

  it("begins with the class's tables where none were chosen, and saves nothing until one is pressed", async () => {
    const editor = await edit([]);
    expect(editor.chosen()).toEqual([2, 3]);
    expect(sendTables).not.toHaveBeenCalled();
    await editor.tap(7);
    expect(sendTables).toHaveBeenCalledExactlyOnceWith([2, 3, 7], 7);
  });

  it('begins with none where no class has tables set either', async () => {
    tablesOfBands.mockReturnValueOnce(Array.from({ length: 12 }, (_, index) => index + 1));
    const editor = await edit([]);
    expect(editor.chosen()).toEqual([]);
    await editor.tap(5);
    expect(sendTables).toHaveBeenCalledExactlyOnceWith([5], 7);
  });

  it('says when a table could not be saved, and takes it back, so that the next tap tries again', async () => {
    sendTables.mockRejectedValueOnce(new Error('503'));
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const editor = await edit([2]);
    await editor.tap(3);
    await editor.tap(10);
    // The failure has already put the choice back to [2] when 10 is tapped, so this list has no 3.
    await vi.waitFor(() => expect(sendTables).toHaveBeenLastCalledWith([10, 2], 7));
    await vi.waitFor(() => expect(store.userStats.scheduledTables).toEqual([10, 2]));
    expect(alert).toHaveBeenCalledOnce();
    await editor.tap(3);
    expect(editor.chosen()).toEqual([10, 2, 3]);
  });
});
