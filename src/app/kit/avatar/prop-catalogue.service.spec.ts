/*
 * Checks how the catalogue chooses between its saved copy and the server, which here rejects every
 * request. The test shifts the age of one shared copy across the limit of 24 hours.
 */
import { TestBed } from '@angular/core/testing';
import { NestService } from '#app/core/net/clients/nest.service';
import { StorageService } from '#app/core/storage/storage.service';
import { type Prop, PropCatalogueService } from './prop-catalogue.service';

it('asks for the list once a day; without an answer the old one is still known', async () => {
  const hour = 3_600_000;
  const props = [{ id: 76 } as Prop];
  const copy = { savedAt: Date.now() - 23 * hour, props };
  const nest = { get: vi.fn().mockRejectedValue(new Error('No connection')) };
  TestBed.configureTestingModule({
    providers: [
      { provide: NestService, useValue: nest },
      { provide: StorageService, useValue: { getItem: async () => copy } },
    ],
  });
  const catalogue = TestBed.inject(PropCatalogueService);
  // Makes the copy 25 hours old, so the catalogue has to ask the server.
  copy.savedAt -= 2 * hour;
  await expect(catalogue.allProps()).rejects.toThrow();
  expect(await catalogue.lastKnown()).toBe(props);
  copy.savedAt += 2 * hour;
  expect(await catalogue.allProps()).toBe(props);
  // The failed request isn't held, and the copy, 23 hours old again, answers without a second one.
  expect(nest.get).toHaveBeenCalledTimes(1);
});
