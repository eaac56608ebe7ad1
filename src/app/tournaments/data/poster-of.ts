import type { LanguageOption } from '#app/core/config/product-config';
import type { ViruEvent, ViruPoster } from '#app/core/net/endpoints/tournament/viru-records';
import { environment } from '#env';

/** A link whose address ends like this has no file yet. */
export const blankAddress = `${environment.fileHost}/data_files/file_`;

/**
 * The event's files in the user's language or, if there are none, in the event's first one. Links that have no file yet
 * are left out.
 */
export function posterOf(
  { posters }: Partial<Pick<ViruEvent, 'posters'>>,
  { code, label }: Pick<LanguageOption, 'code' | 'label'>,
): ViruPoster | undefined {
  const language = code.slice(0, 2);
  // Without the browser's names, the language's own key is the nearest to one.
  const name = Intl.DisplayNames ? new Intl.DisplayNames('en', { type: 'language' }).of(language) : label;
  const names = [code, language, name];
  const isOwn = ({ lang }: ViruPoster) => names.some((name) => name?.toLowerCase() === lang?.trim().toLowerCase());
  const poster = posters?.find(isOwn) ?? posters?.[0];
  const hasFile = ([, link]: [string, { url?: string } | null]) => link?.url !== blankAddress;
  return poster && { ...Object.fromEntries(Object.entries(poster).filter(hasFile)), lang: poster.lang };
}
