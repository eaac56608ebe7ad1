import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { StorageService } from '#app/core/storage/storage.service';

const AVATAR_CATALOG_KEY = 'avatar_prop_catalog';

const AVATAR_CATALOG_TTL_MS = 86_400_000;

/** One thing that an avatar can wear, as the server sends it. */
export interface Prop {
  id: number;
  name: string;
  coins: number;
  /** File of the layer's picture, and of a second layer in front. */
  image: string;
  extraImage?: string;
  /** Layers are drawn in rising depth. */
  depth2: number;
  /** "Background" and "Foreground" are the two grounds of an avatar, which some places leave out. */
  tag: string;
  mainCategory: string;
  subCategory: string;
  /** Larger is newer. */
  ts: number;
}

interface PropCatalogCache {
  /** Milliseconds. */
  savedAt: number;
  props: Prop[];
}

/** The avatar of users who have none of their own. */
export const defaultAvatar = 'avatar_76-1-29-40-19-71-50-37.png';

/** Everything that avatars can wear. All callers share one list and must not change it. */
@Service()
export class PropCatalogueService {
  private readonly nest = inject(NestService);
  private readonly storage = inject(StorageService);
  private held: Promise<Prop[]> | undefined;

  /** @param force asks the server even when the list is known; later callers share the answer */
  allProps(force = false): Promise<Prop[]> {
    if (this.held && !force) return this.held;
    const load = this.load(force);
    this.held = load;
    load.catch(() => {
      if (this.held === load) this.held = undefined;
    });
    return load;
  }

  /** The list as this device had it last, however old, for when the server can't be asked. */
  async lastKnown(): Promise<Prop[] | undefined> {
    return (await this.copy())?.props;
  }

  private async load(force: boolean): Promise<Prop[]> {
    const copy = force ? null : await this.copy();
    if (copy?.props?.length && Date.now() - copy.savedAt < AVATAR_CATALOG_TTL_MS) return copy.props;
    const props = await this.nest.get<Prop[]>('avatar/prop/all');
    this.storage.setItem(AVATAR_CATALOG_KEY, { savedAt: Date.now(), props }).catch(() => undefined);
    return props;
  }

  private copy(): Promise<PropCatalogCache | null> {
    return this.storage.getItem<PropCatalogCache>(AVATAR_CATALOG_KEY).catch(() => null);
  }
}
