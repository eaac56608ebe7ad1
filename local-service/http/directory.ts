import { type Calls, type Handler } from '#local/http/calls';

/** A record of calls, and the file that exports it: its first folder is the base of its REST calls. */
export interface Family {
  readonly path: string;
  readonly calls: Calls;
}

export interface RestCall {
  readonly method: string;
  /** The path with its base. Parameters are written `:name`. */
  readonly address: string;
  readonly handler: Handler;
}

export interface Directory {
  /** Fixed words come before parameters in the same place, so that `org/search` is tried before `org/:id`. */
  readonly rest: readonly RestCall[];
  /** Legacy calls by `'Namespace/function'`. Those of the older request form have the namespace `request2`. */
  readonly legacy: ReadonlyMap<string, Handler>;
}

const restName = /^(GET|POST|PUT|PATCH|DELETE) (\S*)$/;
const legacyName = /^\w+\/\w+$/;

/** Whether something that a file exports is a record of calls. */
export function isCalls(exported: unknown): exported is Calls {
  if (typeof exported !== 'object' || exported === null) return false;
  return Object.entries(exported).some(
    ([name, value]) => typeof value === 'function' && (restName.test(name) || legacyName.test(name)),
  );
}

/** Throws when a call is defined twice, also under other names for its parameters. */
export function directoryOf(families: readonly Family[]): Directory {
  const rest: RestCall[] = [];
  const legacy = new Map<string, Handler>();
  const definedIn = new Map<string, string>();

  for (const { path, calls } of families) {
    for (const [name, handler] of Object.entries(calls)) {
      const [, method, below] = restName.exec(name) ?? [];
      const address = `/${path.split('/')[0]}/${below}`;
      const call = method ? `${method} ${address.replace(/:\w+/g, ':')}` : name;
      if (definedIn.has(call)) throw new Error(`${name} is defined twice: in ${definedIn.get(call)} and in ${path}`);
      definedIn.set(call, path);
      if (method) rest.push({ method, address, handler });
      else legacy.set(name, handler);
    }
  }
  return { rest: rest.sort((a, b) => looseness(a).localeCompare(looseness(b))), legacy };
}

/** Sorts addresses by one digit for each part: 0 for a fixed word, 1 for a parameter, 2 for what takes the rest. */
const looseness = ({ address }: RestCall) =>
  address
    .split('/')
    .map((part) => (/[*{]/.test(part) ? 2 : Number(part.startsWith(':'))))
    .join('');
