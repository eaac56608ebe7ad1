/*
 * Makes sample files in the browser and hands them to the file saver: certificates as one PDF or
 * as a ZIP, a slide deck, and a picture of the tiles under the buttons. Each button starts its own
 * action, which finishes the file before it is saved. PDF and ZIP share drawCertificate, which
 * draws on the document's current page. The progress signal is written by the ZIP action and shown
 * while that one is busy.
 */
import { Component, ElementRef, inject, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressBar } from '@angular/material/progress-bar';
import type { ResourceCard } from '#app/core/net/endpoints/resources/resource-card';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { DeckWriterService } from '#app/kit/documents/deck-writer.service';
import type { PdfDocument } from '#app/kit/documents/pdf-document';
import { PdfWriterService } from '#app/kit/documents/pdf-writer.service';
import { pictureOf } from '#app/kit/documents/picture-of';
import { writeZip } from '#app/kit/documents/zip';
import { ResourceListComponent } from '#app/kit/resources/resource-list.component';
import { action } from '#app/kit/state/action';

/**
 * Covers accented Latin, Cyrillic, Arabic with vowel marks, Chinese, an emoji and a very long
 * name. NFD splits the Vietnamese letters into base letters and separate marks, so the writer
 * meets them in pieces. In a ZIP a slash separates folders, which makes 'Mila Tarn 4/5' a special
 * case as a file name.
 */
const names = [
  "Zoë O'Brien-Smith",
  'Łucja Żółkiewska',
  'Олена Їжакевич',
  'Nguyễn Thị Hường'.normalize('NFD'),
  'ليلى عبد الله',
  'مُحَمَّد علاء (4B)',
  '王小明',
  'Maximiliana Featherstonehaugh-Cholmondeley 🎸',
  'Mila Tarn 4/5',
  'Sam Okafor',
];
/**
 * Goes round the list of 10: index 12 gives names[2]. Among 300 pupils each name comes up 30
 * times, so the ZIP writer is handed duplicate file names.
 */
const pupils = (count: number) => Array.from({ length: count }, (_, index) => names[index % names.length]);
const stage = 'assets/images/qlvo-tablet-background-3.jpg';

/** The writers of documents at work, with names in many scripts, and the tiles of resources. */
@Component({
  selector: 'qlv-document-gallery',
  imports: [MatButton, MatProgressBar, ResourceListComponent],
  template: `
    <section class="paper stack">
      <h2>Documents</h2>
      <div class="cluster">
        <button matButton="outlined" type="button" (click)="savePdf()">30 certificates as PDF</button>
        <button matButton="outlined" type="button" (click)="saveZip()">300 certificates as ZIP</button>
        <button matButton="outlined" type="button" (click)="saveDeck()">Deck</button>
        <button matButton="outlined" type="button" (click)="savePicture()">Picture of the tiles</button>
      </div>
      @if (saveZip.busy()) {
        <mat-progress-bar aria-label="Certificates made" [value]="progress()" />
      }
      <resource-list #tiles title="Resources" note="Print them on <b>A4</b> paper." [resources]="resources" />
    </section>
  `,
})
export class DocumentGalleryComponent {
  private readonly pdfs = inject(PdfWriterService);
  private readonly decks = inject(DeckWriterService);
  private readonly files = inject(FileSaverService);
  /**
   * Read as an ElementRef because the tiles variable stands on a component; the query would
   * otherwise give its instance, and the picture needs the DOM element.
   */
  private readonly tiles = viewChild.required<unknown, ElementRef<HTMLElement>>('tiles', { read: ElementRef });

  protected readonly progress = signal(0);
  /**
   * One tile for each case: a file, a route within the app, and a disabled tile that has a tooltip
   * instead of a target.
   */
  protected readonly resources: ResourceCard[] = [
    {
      displayTitle: 'Thank a teacher',
      img: 'assets/images/teacher-day-poster.jpg',
      link: 'assets/images/QLVO_Thank_A_Teacher.pdf',
      filename: 'QLVO_Thank_A_Teacher.pdf',
    },
    { icon: 'home', desc: 'To the start page', routerLink: '/' },
    { icon: 'lock', desc: 'Results', disabled: true, disabledTooltip: 'When the battle has ended' },
  ];

  protected readonly savePdf = action(async () => {
    const pdf = await this.pdfs.create({ font: 'boogaloo' });
    for (const [index, name] of pupils(30).entries()) {
      // The first certificate goes on the page that a new document already has. Adding one for
      // index 0 too would leave a blank page in front.
      if (index) pdf.addPage();
      // Awaited one by one: the pages belong to one document, and the next must not be added while
      // this one is still being drawn.
      await drawCertificate(pdf, name);
    }
    await this.files.save(pdf.toBlob(), 'certificates.pdf');
  });

  protected readonly saveZip = action(async () => {
    // Without this a second run would start with the bar where the last one ended.
    this.progress.set(0);
    const entries = pupils(300).map((name) => ({
      name: `${name}.pdf`,
      // A function and not a finished file: the PDF is made only when the ZIP writer asks for it,
      // so listing 300 entries costs little.
      content: async () => {
        const pdf = await this.pdfs.create({ font: 'helvetica-bold' });
        await drawCertificate(pdf, name);
        return pdf.toBlob();
      },
    }));
    await this.files.save(await writeZip(entries, (percent) => this.progress.set(percent)), 'certificates.zip');
  });

  protected readonly saveDeck = action(async () => {
    const background = 'assets/images/qlvo-desktop-background-3.jpg';
    const source = 'assets/images/star-character.png';
    const link = '/?from=deck&slide=1';
    // The mascot sits in the middle: x 36% and w 28% leave 36% on the right, y 25% and h 50% leave
    // 25% below. The second slide has a background alone.
    const deck = await this.decks.write('Stars & stripes', [
      { background, pictures: [{ source, x: '36%', y: '25%', w: '28%', h: '50%', description: 'The mascot', link }] },
      { background },
    ]);
    await this.files.save(deck, 'deck.pptx');
  });

  protected readonly savePicture = action(async () => {
    // The query is read on the click, when the view exists; a required query throws if it is read
    // earlier.
    await this.files.save(await pictureOf(this.tiles().nativeElement), 'tiles.jpg');
  });
}

/**
 * Calls are awaited in the order of painting: the background goes first, or it would cover the
 * star and the texts.
 */
async function drawCertificate(pdf: PdfDocument, name: string): Promise<void> {
  // Both texts are anchored to the middle of the page, whatever its width.
  const centred = { x: pdf.width / 2, align: 'center', color: '#ffffff' } as const;
  await pdf.picture(stage);
  // Placed by fixed numbers, so it is centred only on a page 210 wide: 85 + 40 / 2 = 105. Unlike
  // the texts, it does not follow the page's width.
  await pdf.picture('assets/images/star-character.png', { x: 85, y: 30, width: 40, height: 40 });
  await pdf.text('Well done', { ...centred, y: 100, size: 28 });
  // On a page 210 wide, fit is 168 and wrap is 210.
  await pdf.text(name, { ...centred, y: 130, size: 48, fit: 0.8 * pdf.width, wrap: pdf.width });
}
