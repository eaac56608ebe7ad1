import type { ViruFileLink, ViruInfoPage, ViruPoster } from '#app/core/net/endpoints/tournament/viru-records';
import { blankAddress } from '#app/tournaments/data/poster-of';
import { environment } from '#env';

const { terms, prize1Image, prize2Image } = environment.eventDefaults;
const poster = 'Download Poster';

const linkLabels = {
  infoPoster: poster,
  resultPoster: poster,
  resultPosterBlank: poster,
  powerPoint: 'Download PowerPoint',
  tncs: "Download T&C's",
  infoPosterPdf: poster,
  infoPosterPng: poster,
  resultPosterBlankPdf: poster,
  socialMediaPack: 'Download Pack',
  resultPosterBlankPng: poster,
  bannerGameScreenshot: poster,
  heroEmail: poster,
  heroEvent: poster,
  heroWebsite: poster,
};

export type LinkName = keyof typeof linkLabels;
/** The files of an event in one language. None of the links is missing. */
export type LanguageSet = ViruPoster & Required<Pick<ViruPoster, LinkName>>;

const blankFile = (text: string): ViruFileLink => ({ text, url: blankAddress });

function withEveryLink(set: ViruPoster): LanguageSet {
  const links = Object.entries(linkLabels).map(([name, label]) => [name, set[name as LinkName] ?? blankFile(label)]);
  return { ...set, ...Object.fromEntries(links) } as LanguageSet;
}

/** The files with which a new event begins. */
function addLanguage(lang: string): ViruPoster {
  const tncs = { text: linkLabels.tncs, url: terms };
  // In a new event, the pack is labelled as a poster.
  return { lang, prize1Image, prize2Image, tncs, socialMediaPack: blankFile(poster) };
}

export function initPosters(stored: readonly ViruPoster[] | undefined): LanguageSet[] {
  return (stored?.length ? stored : [addLanguage('English')]).map(withEveryLink);
}

export const defaultPriceLine = 'Free online times tables competition for schools';

/** Completes the texts for the event's web page. Only missing fields get a default, so `hidden` stays as it is. */
export function initInfo(stored: Partial<ViruInfoPage> | null | undefined): ViruInfoPage {
  return { hidden: false, desc1: '', desc2: '', desc3: defaultPriceLine, prize1Image, prize2Image, ...stored };
}
