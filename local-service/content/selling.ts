/*
 * Serves what surrounds a purchase: terms as PDF, logos as SVG, the popup's script and short
 * product pages. Small factories take what differs and return a handler, so the table at the end
 * only pairs routes with arguments.
 */
import { readFile } from 'node:fs/promises';
import { popupScript } from '#local/commerce/popup-script';
import { type Calls, FileReply, htmlReply, open } from '#local/http/calls';
import { pdf } from '#local/http/documents';
import { page } from '#local/world/mail';

/**
 * The arguments are fixed when the table is built, but the PDF is made again for each request.
 */
const terms = (law: string, covered = 'all pupils and teachers of one school') =>
  open(() => {
    const lines = [
      'These terms belong to the demo world and bind nobody.',
      `1. A subscription covers ${covered}.`,
      '2. It ends on its expiry date and does not renew by itself.',
      '3. An invoice is due within 30 days.',
      `4. The law of ${law} applies.`,
    ];
    return new FileReply(pdf('Terms and conditions', lines), 'application/pdf');
  });

const site = (name: string) => open(() => htmlReply(page(name, '<p>Its own site tells all about it.</p>')));

const logo = (name: string) =>
  open(async () => {
    // Resolved from this module's own place, so the directory in which the process starts doesn't
    // matter.
    const path = new URL(`../../public/assets/logo/${name}-logo.svg`, import.meta.url);
    return new FileReply(await readFile(path, 'utf8'), 'image/svg+xml');
  });

/**
 * Both script routes share this handler, which writes the script for the origin of the request.
 */
const builder = open(({ origin }) => new FileReply(popupScript(origin), 'text/javascript'));

export const sellingFiles: Calls = {
  'GET fastspring-builder.js': builder,
  'GET fastspring-builder-1.0.7.js': builder,
  'GET terms-uk.pdf': terms('England and Wales'),
  'GET terms-au.pdf': terms('Australia'),
  'GET terms-seats.pdf': terms('England and Wales', 'the learners for whom seats were bought'),
  'GET cogwick-logo.svg': logo('cogwick'),
  'GET quilvo-logo.svg': logo('qlvo'),
  'GET quilvo': site('Quilvo'),
  'GET quilvo/schools': site('Quilvo for schools'),
  'GET cogwick': site('Cogwick'),
};
