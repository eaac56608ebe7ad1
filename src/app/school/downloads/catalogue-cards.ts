import { environment } from '#env';
import type { ResourceCard } from '#app/core/net/endpoints/resources/resource-card';

const hosted = (name: string) => `${environment.fileHost}/data_files/${name}`;
const pictureOf = (name: string) => hosted(`${name.replace(/\.\w+$/, '')}-thumb.png`);

/** The card of a file on the product's file host, with the picture that lies beside it. */
export const file = (title: string, filename: string, more?: ResourceCard): ResourceCard => ({
  title,
  filename,
  link: hosted(filename),
  img: pictureOf(filename),
  ...more,
});

/** The other form of a file, which some regions or schools get in its place. */
export const variant = (filename: string): ResourceCard => ({ link2: hosted(filename), img2: pictureOf(filename) });

export const video = (name: string, id?: string): ResourceCard => ({
  id,
  title: 'manageResourcesDownloads.watch',
  buttonText: 'manageResourcesDownloads.watch',
  link: environment.guideVideoUrl + name,
  img: pictureOf(name),
  targetBlank: true,
});

/**
 * A section of the catalogue.
 * @param type the number by which the section can be filtered
 */
export const section = (group: string, cards: readonly ResourceCard[], type?: number): ResourceCard[] =>
  cards.map((card) => ({ ...card, group, type }));

/** What every catalogue offers to parents and tutors. */
export const homePrintables = {
  certificates: [
    file('manageResourcesDownloads.generic', 'generic-certificate.pdf'),
    file('manageResourcesDownloads.qlvoVorlstatus', 'status-certificates.pdf'),
  ],
  display: [
    file('manageResourcesDownloads.statusPoster', 'status-poster.pdf'),
    file('manageResourcesDownloads.statusTrophies', 'status-trophies.pdf'),
  ],
  worksheets: [file('manageResourcesDownloads.scatterTables', 'scatter-tables.pdf')],
};
