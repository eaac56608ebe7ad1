import { inject, Service } from '@angular/core';
import { DocumentAssetsService, isJpeg, type PictureSource } from './document-assets.service';
import { PdfTextHelpers } from './pdf-text-helpers';

/** A share of the slide's width or height. */
export type Percentage = `${number}%`;

export interface SlidePicture {
  source: PictureSource;
  x: Percentage;
  y: Percentage;
  w: Percentage;
  h: Percentage;
  /** What a screen reader says for the picture. */
  description?: string;
  /** The address that a click opens. */
  link?: string;
}

export interface Slide {
  /** The picture that covers the slide. */
  background: PictureSource;
  /** Pictures on the background, each above the ones before it. */
  pictures?: readonly SlidePicture[];
}

/** Writes presentations of 16:9 slides. They hold pictures only, and so look the same whatever fonts a computer has. */
@Service()
export class DeckWriterService {
  private readonly assets = inject(DocumentAssetsService);

  /** @returns the content of a ".pptx" file; rejects when a picture can't be fetched */
  async write(title: string, slides: readonly Slide[]): Promise<Blob> {
    const { default: Presentation } = await import('pptxgenjs');
    // Where these three are left out, the library writes its own name.
    const deck = Object.assign(new Presentation(), { title, subject: '', author: '', company: '' });
    for (const { background, pictures = [] } of slides) {
      const slide = deck.addSlide();
      const data = await this.dataOf(background);
      // The library takes a background's format from its path.
      slide.background = { data, path: data.startsWith('data:image/png') ? 'background.png' : 'background.jpg' };
      for (const { source, description = '', link, ...box } of pictures) {
        // The library writes a picture's link into the file's XML as it stands.
        const hyperlink = link ? { url: new URL(link, document.baseURI).href.replaceAll('&', '&amp;') } : undefined;
        slide.addImage({ ...box, data: await this.dataOf(source), altText: description, hyperlink });
      }
    }
    const bytes = (await deck.write({ outputType: 'arraybuffer' })) as ArrayBuffer;
    return new Blob([bytes], { type: 'application/vnd.openxmlformats-officedocument.presentationml.presentation' });
  }

  private async dataOf(source: PictureSource): Promise<string> {
    const bytes = await this.assets.bytes(source);
    return PdfTextHelpers.blobToData(new Blob([bytes], { type: isJpeg(bytes) ? 'image/jpeg' : 'image/png' }));
  }
}
