/** A number is an id. */
type Literal = string | number | boolean | readonly (string | number)[];

/** In the order in which they are written; one without a value is left out. */
export type QueryArguments = Readonly<Record<string, Literal | undefined>>;

/** The part of the sibling product's address that answers teachers' queries. */
export const TEACHER_PATH = '/teacher';

/**
 * A GraphQL document with one field. No value can end its literal.
 * @param further arguments that are query text already, never a user's input
 */
export function cwQuery(name: string, values: QueryArguments, selection: string, further = ''): string {
  const written = Object.entries(values).flatMap(([key, value]) =>
    value === undefined ? [] : [`${key}: ${literal(value)}`],
  );
  return `{ ${name}(${[...written, further].filter(Boolean).join(', ')}) { ${selection.replace(/\s+/g, ' ')} } }`;
}

function literal(value: Literal): string {
  return Array.isArray(value) ? `[${value.map(literal).join(', ')}]` : JSON.stringify(value);
}
