/*
 * Follows avatars through the whole chain: a first ZIP, a pack sorted by class, and a second ZIP
 * that is read back. Only the file saver and the translations are replaced, so names, folders and
 * contents are compared as the ZIP code really gives them.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { readZip } from '#app/kit/documents/zip';
import { type DrawnAvatar, PropService } from './prop.service';

/**
 * The picture is plain text in a blob, so the test can tell two pictures of the same name apart by
 * their content.
 */
const avatar = (name: string, picture: string, canvasLoaded = true) =>
  ({
    canvasLoaded,
    fileName: () => name,
    getCanvas: () => ({ toBlob: (done: BlobCallback) => done(new Blob([picture])) }),
  }) as unknown as DrawnAvatar;

describe('packs of avatars', () => {
  it('files each picture with its own pupil, also where two have one name', async () => {
    const save = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: FileSaverService, useValue: { save } },
        { provide: TranslateService, useValue: {} },
      ],
    });
    const service = TestBed.inject(PropService);
    const undrawn = avatar('Bo Ash', 'none', false);
    expect(await service.downloadAvatars([undrawn])).toBeNull();

    const pictures = await service.downloadQlvoAvatars([
      avatar('Ann Lee', 'first'),
      undrawn,
      avatar('Ann Lee', 'second'),
    ]);
    // Without its second argument this method only returns the ZIP.
    expect(save).not.toHaveBeenCalled();
    // The band '5' is text and the class id 5 a number, yet they match because both are compared
    // as numbers. No class has the id 6, so the second pupil lands in "No Class".
    const pupils = ['5', 6].map((maths_band_id) => ({ first_name: 'Ann', last_name: 'Lee', maths_band_id }));
    const pack = await service.createAvatarClassesFolderStructure(pictures, pupils, [{ id: 5, name: '3/4' }], 'maths');
    const files = await readZip(await service.downloadAsOneZip([pack], ['Maths']));

    expect(save).toHaveBeenCalledWith(expect.anything(), 'avatars.zip');
    expect(
      await Promise.all(files.map(async ({ folders, name, content }) => [...folders, name, await content.text()])),
    ).toEqual([
      ['Maths', '3_4', 'Ann_Lee.png', 'first'],
      ['Maths', 'No Class', 'Ann_Lee.png', 'second'],
    ]);
  });
});
