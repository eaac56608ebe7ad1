import { endingOf, safeName } from '#app/core/platform/safe-name';

/** A file of an archive. Names may come from people: none can lead out of its folder or hide another. */
export interface ZipEntry<Content = Blob | (() => Promise<Blob>)> {
  name: string;
  /** Names of the folders around the file, from the outermost to the innermost. */
  folders?: readonly string[];
  /** The file, or how to make it when its turn has come. */
  content: Content;
}

/** Bytes that are gathered in the page before they become a Blob: each Blob costs a call to another process. */
const blobSize = 8e6;

/**
 * Packs the entries in their order, one at a time, so that the page answers meanwhile. Equal names get " (2)".
 * @param onProgress told after each entry: a whole percentage, 100 at the end and never before
 */
export async function writeZip(entries: readonly ZipEntry[], onProgress?: (percent: number) => void): Promise<Blob> {
  const { Zip, ZipDeflate } = await import('fflate');
  const parts: Blob[] = [];
  let [latest, size]: [Uint8Array<ArrayBuffer>[], number] = [[], 0];
  const zip = new Zip((failure, bytes, isLast) => {
    if (failure) throw failure;
    latest.push(bytes as Uint8Array<ArrayBuffer>);
    size += bytes.length;
    if (size < blobSize && !isLast) return;
    parts.push(new Blob(latest));
    [latest, size] = [[], 0];
  });
  const taken = new Set<string>();
  for (const [index, entry] of entries.entries()) {
    const content = typeof entry.content === 'function' ? await entry.content() : entry.content;
    // Pictures and PDF files are packed already.
    const file = new ZipDeflate(distinctPath(entry, taken), { level: content.type.startsWith('text/') ? 6 : 0 });
    zip.add(file);
    file.push(new Uint8Array(await content.arrayBuffer()), true);
    onProgress?.(Math.floor((99 * (index + 1)) / entries.length));
  }
  zip.end();
  onProgress?.(100);
  return new Blob(parts, { type: 'application/zip' });
}

/** Reads the files of an archive, in its order; rejects what is no archive. */
export async function readZip(archive: Blob): Promise<Required<ZipEntry<Blob>>[]> {
  const { unzipSync } = await import('fflate');
  return Object.entries(unzipSync(new Uint8Array(await archive.arrayBuffer()))).flatMap(([path, bytes]) => {
    const folders = path.split('/');
    const name = folders.pop();
    return name ? { name, folders, content: new Blob([bytes as Uint8Array<ArrayBuffer>]) } : [];
  });
}

/** A path that no other file of the archive has. Many file systems don't tell capitals from small letters. */
function distinctPath({ name, folders = [] }: ZipEntry, taken: Set<string>): string {
  const ending = endingOf(name);
  const stem = [...folders, name.slice(0, name.length - ending.length)].map(safeName).join('/');
  let path = stem + ending;
  for (let count = 2; taken.has(path.toLowerCase()); count++) path = `${stem} (${count})${ending}`;
  taken.add(path.toLowerCase());
  return path;
}
