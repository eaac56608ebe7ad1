import { environment } from '#env';
import type { ResourceCard } from '#app/core/net/endpoints/resources/resource-card';

const hosted = (name: string) => `${environment.fileHost}/data_files/${name}`;
const pictureOf = (name: string) => hosted(`${name.replace(/\.\w+$/, '')}-thumb.png`);

/** A file on the product's file host, with its picture beside it. */
export const file = (title: string, filename: string, more?: ResourceCard): ResourceCard => ({
  title,
  filename,
  link: hosted(filename),
  img: pictureOf(filename),
  ...more,
});

/** The regional or sensitive form of a file. */
export const variant = (filename: string): ResourceCard => ({ link2: hosted(filename), img2: pictureOf(filename) });

export const video = (name: string, id?: string): ResourceCard => ({
  id,
  title: 'manageResourcesDownloads.watch',
  buttonText: 'manageResourcesDownloads.watch',
  link: environment.guideVideoUrl + name,
  img: pictureOf(name),
  targetBlank: true,
});

/** @param type the section's number */
export const section = (group: string, cards: readonly ResourceCard[], type?: number): ResourceCard[] =>
  cards.map((card) => ({ ...card, group, type }));

/** What parents and tutors are offered in every catalogue. */
export const homePrintables = {
  certificates: [file('Generic', 'generic-certificate.pdf'), file('Vorl Status', 'status-certificates.pdf')],
  display: [file('Vorl Status Poster', 'status-poster.pdf'), file('Vorl Status Trophies', 'status-trophies.pdf')],
  worksheets: [file('Scatter Tables', 'scatter-tables.pdf')],
};
