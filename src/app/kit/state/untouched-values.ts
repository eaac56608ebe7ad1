import type { FormControl, FormGroup } from '@angular/forms';

/** Names of fields that are chosen together, so that the choices of two people never mix in them. */
export type Choice<Value> = readonly (keyof Value)[];

/** All fields of a form. Those that no choice names are a choice of their own. */
export function allChoices<Value extends object>(value: Value, together: readonly Choice<Value>[]): Choice<Value>[] {
  const alone = (Object.keys(value) as (keyof Value)[]).filter((name) => !together.flat().includes(name));
  return [...together, ...alone.map((name) => [name])];
}

/**
 * A form that saves a whole record must not undo what a colleague has changed meanwhile. This gives the latest values
 * for the choices that the user has left as they were.
 * @param values the form's value as it was opened or last saved, its own value now, and that of a new form for the
 * latest record
 */
export function untouchedValues<Value extends object>(
  { saved, own, latest }: Record<'saved' | 'own' | 'latest', Value>,
  choices: readonly Choice<Value>[],
): Partial<Value> {
  // Two values with the same text are the same to the user, though each form makes its dates anew.
  const textOf = (value: Value, fields: Choice<Value>) => JSON.stringify(fields.map((field) => value[field]));
  const untouched = choices.filter((fields) => textOf(saved, fields) === textOf(own, fields)).flat();
  return Object.fromEntries(untouched.map((field) => [field, latest[field]])) as Partial<Value>;
}

/**
 * Lets a form that closes once it is saved take on what a colleague has changed since it was opened.
 * @param latest the value of a new form for the latest record
 * @param together fields that are chosen together; all others are a choice of their own
 */
export function takeLatest<Value extends object>(
  form: FormGroup,
  latest: Value,
  together: readonly Choice<Value>[] = [],
): void {
  const opened = Object.entries(form.controls).map(([name, control]) => [name, (control as FormControl).defaultValue]);
  const values = { saved: Object.fromEntries(opened) as Value, own: form.getRawValue() as Value, latest };
  form.patchValue(untouchedValues(values, allChoices(latest, together)));
}
