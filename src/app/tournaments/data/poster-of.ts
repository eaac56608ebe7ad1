import type { LanguageOption } from '#app/core/config/product-config';
import type { ViruEvent, ViruPoster } from '#app/core/net/endpoints/tournament/viru-records';

/** An event's files in the user's language, else in its first one. */
export function posterOf(
  { posters }: Partial<Pick<ViruEvent, 'posters'>>,
  { code }: Pick<LanguageOption, 'code'>,
): ViruPoster | undefined {
  const language = code.slice(0, 2);
  const names = [code, language, new Intl.DisplayNames('en', { type: 'language' }).of(language)];
  const isOwn = ({ lang }: ViruPoster) => names.some((name) => name?.toLowerCase() === lang?.trim().toLowerCase());
  return posters?.find(isOwn) ?? posters?.[0];
}
