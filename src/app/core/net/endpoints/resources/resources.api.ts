/*
 * Fetches lists of files and videos through `NestService` and turns them into the tiles that pages
 * show. Loading and converting are separate steps: a caller passes the loaded items to
 * `convertStrapiResources`, which keeps their order.
 */
import { inject, Service } from '@angular/core';
import { environment } from '#env';
import { NestService } from '#app/core/net/clients/nest.service';
import { AppStore } from '#app/core/state/app.store';
import { gulfCountries } from '#app/core/state/codes';
import type { ContentResource, ResourceCard } from './resource-card';

/** The printables and videos of the content service. */
@Service()
export class ResourcesApi {
  private readonly nest = inject(NestService);
  private readonly store = inject(AppStore);

  getDownloadResources(): Promise<ContentResource[]> {
    return this.ranked('downloads/resources');
  }

  /**
   * The file wins over the video: `youtube_url` becomes the link only when the item has no file
   * data. Paths of files and pictures get the service's address in front; the video's address is
   * used unchanged.
   */
  convertStrapiResources(items: readonly ContentResource[]): ResourceCard[] {
    return items.map(({ name, download_section, file, thumbnail_img, youtube_url }) => ({
      displayTitle: name,
      title: name,
      group: download_section,
      filename: file?.data?.attributes.name ?? '',
      img: thumbnail_img?.data ? environment.strapiAPI + thumbnail_img.data.attributes.url : '',
      link: file?.data ? environment.strapiAPI + file.data.attributes.url : (youtube_url ?? ''),
    }));
  }

  isOrgCensoredCountry(): boolean {
    return gulfCountries.includes(this.store.org?.country ?? '');
  }

  /**
   * Sorts again after asking the server for sorted items, so ranks 3, 1, 2 come out as 1, 2, 3
   * whatever the server does. Equal ranks keep the order in which they arrived.
   */
  private async ranked(path: string): Promise<ContentResource[]> {
    const items = await this.nest.get<ContentResource[]>(path, { sort: 'rank:asc' });
    return items.toSorted((a, b) => a.rank - b.rank);
  }

  // No screen asks for what follows yet

  getFaqResources(): Promise<ContentResource[]> {
    return this.ranked('faqs/resources');
  }
}
