import type { Question } from '#app/game/engine/questions/question';

type Fact = Pick<Question, 'left' | 'right' | 'operator' | 'internal'>;

/** The question as a pupil reads it: "7 × 8", "56 ÷ 8", or "7 × ? = 56" where a factor is asked for. */
export const factText = (fact: Fact | null | undefined): string => (fact ? written(fact, '?') : '');

/** The question with an answer in its place: "7 × 8 = 56". */
export function answeredFactText(fact: Fact | null | undefined, answer: string | number | null | undefined): string {
  if (!fact) return '';
  const given = String(answer ?? '');
  return asksForFactor(fact) ? written(fact, given || '?') : `${written(fact, '')} = ${given}`;
}

const asksForFactor = ({ operator }: Fact): boolean => operator === 'm' || operator === 'd';

/** Writes a question, in which `missing` stands for the number that is asked for between the others. */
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
