import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Call, type Calls, FileReply, open, Refusal } from '#local/http/calls';

const sampled = ['wynn', 'orla'];

export const voiceClips: Calls = {
  /**
   * There is a clip only for the question with which a voice is tried. All others are read by the browser's own voice.
   */
  'GET voices/v1/:voice/:locale/:clip': open(({ params: { voice = '', clip } }: Call) => {
    if (!sampled.includes(voice) || clip !== '7-times-8.mp3') throw new Refusal(404, { error: 'invalidId' });
    return new FileReply(readFileSync(join(import.meta.dirname, 'voice-samples', `${voice}.mp3`)), 'audio/mpeg');
  }),
};
