import { PhoneService } from '#app/core/platform/phone/phone.service';
import type { SqlStore } from './sql-store';

export const SQL_DRIVER = 'phoneSqlStorage';

const operations = ['getItem', 'setItem', 'removeItem', 'clear', 'keys', 'key', 'length', 'iterate'] as const;
type Operation = (typeof operations)[number];

/**
 * Lets the key-value store use the phone app's database. The code for it is fetched only where that database is used.
 */
export function sqlDriver(plugin = new PhoneService().plugin('Sqlite')): LocalForageDriver {
  let opened: Promise<SqlStore>;
  const passOn =
    (name: Operation) =>
    async (...values: unknown[]) => {
      const store = await opened;
      return Reflect.apply(store[name], store, values);
    };
  return {
    _driver: SQL_DRIVER,
    _support: !!plugin,
    // eslint-disable-next-line @typescript-eslint/no-misused-promises -- the store waits for it, whatever its types say
    _initStorage: ({ name }) => (opened = import('./sql-store').then(({ SqlStore }) => SqlStore.open(plugin!, name!))),
    ...(Object.fromEntries(operations.map((name) => [name, passOn(name)])) as Record<
      Operation,
      ReturnType<typeof passOn>
    >),
  };
}
