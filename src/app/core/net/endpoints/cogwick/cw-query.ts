type Literal = string | number | boolean | readonly (string | number)[];

/** The arguments of a query, in the order in which they are written. Those without a value are left out. */
export type QueryArguments = Readonly<Record<string, Literal | undefined>>;

/** The part of the sibling product's address under which teachers' queries are answered. */
export const TEACHER_PATH = '/teacher';

/**
 * Writes a GraphQL query for one field. Values are escaped, so that none can change the query.
 * @param further arguments that are already written as query text; never a user's input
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
