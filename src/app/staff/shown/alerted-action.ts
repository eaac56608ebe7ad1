import { action, type Action } from '#app/kit/state/action';
import { injectOpenOutcomeText } from './open-outcome';

/** Makes an action that shows its failure in the browser's own alert, as the staff's tools do. */
export function alertedAction<Args extends unknown[]>(
  work: (...args: Args) => Promise<unknown>,
  textOf: (failure: unknown) => string,
): Action<Args> {
  const openOutcomeText = injectOpenOutcomeText();
  return action(
    async (...args: Args) => {
      try {
        await work(...args);
      } catch (failure) {
        alert(openOutcomeText(failure) ?? textOf(failure));
        throw failure;
      }
    },
    { inline: 'only' },
  );
}
