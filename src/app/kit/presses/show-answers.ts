import { isField } from '#app/core/platform/is-field';
import { bringIntoSight } from './keeps-place.directive';

/** What a form says to a press, and what it says of its fields when it is sent. */
const answers = '[role="alert"]';
const answersToForm = `${answers}, mat-error`;
/**
 * A part of the page that couldn't be loaded says so in its own place, which nobody has to see at once. A message over
 * the page is in sight anyway: the page goes on scrolling to what it tells of.
 */
const unasked = 'qlv-loaded > .failed > *, qlv-not-loaded > *, dv-snackbar *, mat-snack-bar-container *';

/**
 * Brings into sight what a form answers, as "wrong password". It may stand far above the place that was pressed, where a
 * small screen doesn't show it. The focus stays where it is, and whoever scrolls or types meanwhile is left alone.
 */
export function showAnswers(document: Document): void {
  /** What may answer the last press; empty when nobody waits for an answer. */
  let awaited = '';
  let path = '';

  const wait = (selector: string) => {
    awaited = selector;
    path = location.pathname;
  };
  const onKey = ({ target, key }: KeyboardEvent) => wait(isField(target) && key !== 'Enter' ? '' : answers);

  const find = ({ target, addedNodes }: MutationRecord): Element | null => {
    for (const node of Array.from(addedNodes)) {
      const answer = node instanceof Element && (node.matches(awaited) ? node : node.querySelector(awaited));
      if (answer) return answer;
    }
    return (target instanceof Element ? target : target.parentElement)?.closest(awaited) ?? null;
  };
  const look = (changes: readonly MutationRecord[]) => {
    if (!awaited || path !== location.pathname) return;
    for (const change of changes) {
      const answer = find(change);
      if (!answer?.isConnected || !answer.textContent?.trim() || answer.matches(unasked)) continue;
      awaited = '';
      bringIntoSight(answer);
      return;
    }
  };

  for (const type of ['wheel', 'touchmove'])
    document.addEventListener(type, () => wait(''), { capture: true, passive: true });
  document.addEventListener('keydown', onKey, { capture: true });
  document.addEventListener('click', ({ target }) => wait(isField(target) ? '' : answers), { capture: true });
  document.addEventListener('submit', () => wait(answersToForm), { capture: true });
  new MutationObserver(look).observe(document.body, { childList: true, characterData: true, subtree: true });
}
