import type { Question } from '#app/game/engine/questions/question';

type Fact = Pick<Question, 'left' | 'right' | 'operator' | 'internal'>;

/** The question as a pupil reads it: "7 × 8", "56 ÷ 8"; where a factor is asked for, "7 × ? = 56". */
export const factText = (fact: Fact | null | undefined): string => (fact ? written(fact, '?') : '');

/** The question with what was typed, or with its answer: "7 × 8 = 56". */
export function answeredFactText(fact: Fact | null | undefined, answer: string | number | null | undefined): string {
  if (!fact) return '';
  const given = String(answer ?? '');
  return asksForFactor(fact) ? written(fact, given || '?') : `${written(fact, '')} = ${given}`;
}

const asksForFactor = ({ operator }: Fact): boolean => operator === 'm' || operator === 'd';

/** A question for a missing factor holds the result among its two numbers. */
function written({ left, right, operator, internal }: Fact, missing: string): string {
  switch (operator) {
    case '*':
      return `${left} × ${right}`;
    case '/':
      return `${left} ÷ ${right}`;
    case 'm':
      return internal === 1 ? `${missing} × ${left} = ${right}` : `${left} × ${missing} = ${right}`;
    case 'd':
      return `${left} ÷ ${missing} = ${right}`;
  }
}
