/*
 * Turns a deck's description into a file in three steps: each element becomes a picture, the
 * writer makes a document of them, and the result is saved under the deck's name. Slides and
 * elements are handled one after another, which keeps their order. Fonts are loaded before the
 * text that uses them is drawn.
 */
import { DOCUMENT, inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { once } from '#app/core/platform/once';
import { DeckWriterService, type Slide, type SlidePicture } from '#app/kit/documents/deck-writer.service';
import { DocumentAssetsService } from '#app/kit/documents/document-assets.service';
import type { SlideDeck, SlideElement } from './slide-deck';
import { createStyledTextAsImage, createTextAsImage, svgAsPng } from './slide-pictures';

/** Makes a presentation file of a deck. Texts are drawn as pictures, so that they keep their font on every computer. */
@Service()
export class PowerPointService {
  private readonly assets = inject(DocumentAssetsService);
  private readonly writer = inject(DeckWriterService);
  private readonly files = inject(FileSaverService);
  private readonly document = inject(DOCUMENT);

  /**
   * The face has to be among the document's fonts before drawing, or the canvas would use a
   * fallback font. The family is also the file's name: 'Boogaloo' is read from
   * `Boogaloo-Regular.ttf`.
   */
  private readonly loadFont = once(async (family: string) => {
    const face = new FontFace(family, await this.assets.bytes(`assets/fonts/${family}-Regular.ttf`));
    this.document.fonts.add(await face.load());
  });

  /** If a font or picture can't be loaded, this rejects and saves nothing. Only an icon may be missing. */
  async generatePowerPoint({ name, slides }: SlideDeck): Promise<void> {
    const drawn: Slide[] = [];
    for (const { background, elements } of slides) {
      const pictures: SlidePicture[] = [];
      for (const element of elements) {
        const { x, y, w, h, hyperlink } = element;
        const picture = await this.pictureOf(element);
        // The element's place is added to its picture here. An element without a picture is
        // skipped and the rest of its slide stays.
        if (picture) pictures.push({ ...picture, x, y, w, h, link: hyperlink?.url });
      }
      drawn.push({ background, pictures });
    }
    // Saving comes last, after every slide is drawn and written, so a failure before it leaves no
    // partial file.
    await this.files.save(await this.writer.write(name, drawn), `${name}.pptx`);
  }

  /**
   * Gives the picture and, for texts, their words as its description, since drawn letters can't be
   * read as text. Undefined means that the element is to be left out.
   */
  private async pictureOf(element: SlideElement): Promise<Pick<SlidePicture, 'source' | 'description'> | undefined> {
    if ('fontFace' in element) await this.loadFont(element.fontFace);
    switch (element.type) {
      case 'text':
        return { source: await createTextAsImage(element), description: element.text };
      case 'styledText':
        return {
          source: await createStyledTextAsImage(element),
          description: element.parts.map(({ text }) => text).join(''),
        };
      case 'img':
        // The path is passed on as it is, so nothing is loaded at this point.
        return { source: element.path };
      case 'svgImg':
        // The `await` has to stay inside the `try`; a promise returned without it would reject
        // past the `catch` and stop the whole deck.
        try {
          return { source: await svgAsPng(await this.assets.file(element.path)) };
        } catch (failure) {
          console.warn('An icon was left out of the deck:', errorToText(failure));
          return undefined;
        }
    }
  }
}
