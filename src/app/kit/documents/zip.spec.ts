/*
 * Writes archives in memory and reads them back, so that naming, order and content are checked
 * together. The cases of the first test go into one archive, where a path can depend on the
 * entries above it: moving a row can change what is expected.
 */
import { readZip, writeZip, type ZipEntry } from './zip';

describe('ZIP archives', () => {
  it('gives every entry a safe name of its own, and reads back what was written', async () => {
    const cases: [folders: string[], name: string, path: string][] = [
      [[], 'Ada Lee.pdf', 'Ada Lee.pdf'],
      [[], 'ada lee.pdf', 'ada lee (2).pdf'],
      [[], 'Ada Lee (2).pdf', 'Ada Lee (2) (2).pdf'],
      [['4/5'], 'Ada Lee.pdf', '4_5/Ada Lee.pdf'],
      [['..'], '../..\\x:y.png', '_/__.._x_y.png'],
      [[], '.pdf', '_.pdf'],
      [[], 'Con.pdf', 'Con_.pdf'],
      [[], 'Hường ليلى.pdf'.normalize('NFD'), 'Hường ليلى.pdf'],
      [[], `${'ї'.repeat(300)}.pdf`, `${'ї'.repeat(100)}.pdf`],
    ];
    const entries = cases.map(([folders, name], index) => ({ folders, name, content: new Blob([`file ${index}`]) }));
    const read = await readZip(await writeZip(entries));
    // The third case gets a second " (2)" because "ada lee (2).pdf" was already taken by the
    // second; capitals make no difference.
    expect(read.map(({ folders, name }) => [...folders, name].join('/'))).toEqual(cases.map(([, , path]) => path));
    expect(await read[3].content.text()).toBe('file 3');
  });

  it('tells 100 only for a finished archive', async () => {
    const good: ZipEntry = { name: 'a', content: () => Promise.resolve(new Blob(['a'])) };
    const told: number[] = [];
    await writeZip([good, good], (percent) => told.push(percent));
    const bad = { name: 'b', content: () => Promise.reject(new Error('no picture')) };
    await expect(writeZip([good, bad], (percent) => told.push(percent))).rejects.toThrow('no picture');
    // Of two entries the first gives floor(99 / 2) = 49, the second 99, and the end 100. The
    // failing run tells 49 once more and rejects before its second call.
    expect(told).toEqual([49, 99, 100, 49]);
  });

  it('refuses to read what is no archive', async () => {
    await expect(readZip(new Blob(['<html>Not found</html>']))).rejects.toThrow();
  });
});
