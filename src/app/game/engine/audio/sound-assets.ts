export const soundAssetPaths = {
  CORRECT_ANSWER: 'assets/sounds/correct.mp3',
  WRONG_ANSWER: 'assets/sounds/wrong.mp3',
  COUNTDOWN: 'assets/sounds/countdown-signal.mp3',
  MICROPHONE_READY: 'assets/sounds/microphone-ready.mp3',
  RESULTS: 'assets/sounds/results.mp3',
  BELL_RING_NOTIFICATION: 'assets/sounds/bellRingNotification.mp3',
  BUTTON20: 'assets/sounds/button20.mp3',
  COUNT_SCORE: 'assets/sounds/countScore.mp3',
  DIGITAL_TEXT: 'assets/sounds/digitalText.mp3',
  DOOR_BELL: 'assets/sounds/doorBell.mp3',
  ELECTRIC_GUITAR: 'assets/sounds/electricGuitar.mp3',
  EQUIP_ITEM: 'assets/sounds/equipItem.mp3',
  VORL_INTRO: 'assets/sounds/vorlIntro.mp3',
  SNARE_DRUM: 'assets/sounds/snareDrum.mp3',
  SOLD_OUT: 'assets/sounds/soldOut.mp3',
} as const;

/** The named effects, each with its file. */
export const soundEffects = {
  vorlIntro: soundAssetPaths.VORL_INTRO,
  digitalText: soundAssetPaths.DIGITAL_TEXT,
  doorBell: soundAssetPaths.DOOR_BELL,
  electricGuitar: soundAssetPaths.ELECTRIC_GUITAR,
  snareDrum: soundAssetPaths.SNARE_DRUM,
  equipItem: soundAssetPaths.EQUIP_ITEM,
  soldOut: soundAssetPaths.SOLD_OUT,
  button20: soundAssetPaths.BUTTON20,
  bellRingNotification: soundAssetPaths.BELL_RING_NOTIFICATION,
  countScore: soundAssetPaths.COUNT_SCORE,
} as const;
export type SoundEffectName = keyof typeof soundEffects;

/** One entry of the music list. */
export interface MusicTrack {
  /** Seconds of the games that the track is made for. */
  lengthSecs: number;
  /** The name of the track's file, under which the device also stores it. */
  filename: string;
}
