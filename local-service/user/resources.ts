/*
 * Turns the list of printables into resource cards, for the downloads page and, cut down to one
 * group, for the FAQs.
 */
import { type ContentResource, ResourceGroup } from '#app/core/net/endpoints/resources/resource-card';
import { type Call, type Calls } from '#local/http/calls';
import { printables, slugOf } from '#local/resources/printables';

const resources = ({ origin }: Call): ContentResource[] =>
  printables.map((printable, index) => {
    const { name, group, isVideo } = printable;
    // The document and its preview picture share this path and differ in their extension. A video
    // has no document; it gets a link below the origin of the call instead. Ranks follow the list
    // from 1 and are given before the FAQs filter, so they can have gaps there.
    const url = `/printables/${slugOf(printable)}`;
    return {
      name,
      rank: index + 1,
      download_section: group,
      file: { data: isVideo ? null : { attributes: { name: `${name}.pdf`, url: `${url}.pdf` } } },
      thumbnail_img: { data: { attributes: { url: `${url}.png` } } },
      youtube_url: isVideo ? `${origin}/content/game-types-video` : null,
    };
  });

export const contentResources: Calls = {
  'GET downloads/resources': resources,
  'GET faqs/resources': (call) =>
    resources(call).filter(({ download_section }) => download_section === ResourceGroup.QLVO_GETTING_STARTED),
};
