import { readdir, readFile } from 'node:fs/promises';
import type { MusicTrack } from '#app/game/engine/audio/sound-assets';
import { type Call, type Calls, FileReply, Refusal } from '#local/http/calls';

const folder = new URL('../../../public/assets/music/', import.meta.url);

/**
 * The music that comes with the client. The number in a file's name is the length in seconds of the games that it is
 * made for.
 */
async function tracks(): Promise<MusicTrack[]> {
  return (await readdir(folder)).flatMap((filename) => {
    const seconds = /-(\d+)\.mp3$/.exec(filename)?.[1];
    return seconds ? [{ lengthSecs: Number(seconds), filename }] : [];
  });
}

export const legacyAudio: Calls = {
  'Audio/files': tracks,
  'Audio/downloadFile': async ({ body }: Call<{ filename: string }>) => {
    const track = (await tracks()).find(({ filename }) => filename === body.filename);
    if (!track) throw new Refusal(404, { error: 'invalidId' });
    return new FileReply(await readFile(new URL(track.filename, folder)), 'audio/mpeg');
  },
};
