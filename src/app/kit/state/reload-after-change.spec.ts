import { resource } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { reloadAfterChange } from './reload-after-change';

it('shows the list after the change, though an older one was still on its way', async () => {
  const answers: ((list: string[]) => void)[] = [];
  const list = TestBed.runInInjectionContext(() =>
    resource({ loader: () => new Promise<string[]>((resolve) => answers.push(resolve)) }),
  );
  const ask = async (count: number) => {
    TestBed.tick();
    await vi.waitFor(() => expect(answers).toHaveLength(count));
  };
  await ask(1);
  reloadAfterChange(list);
  await ask(2);
  answers[1](['one']);
  answers[0]([]);
  await vi.waitFor(() => expect(list.value()).toEqual(['one']));

  reloadAfterChange(list);
  await ask(3);
  reloadAfterChange(list);
  await ask(4);
  expect(list.value()).toEqual(['one']);
  answers[2](['one', 'two']);
  answers[3](['one', 'two', 'three']);
  await vi.waitFor(() => expect(list.value()).toEqual(['one', 'two', 'three']));
});
