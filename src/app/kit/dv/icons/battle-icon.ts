/** Names of the battle icons, in the order of the pickers. */
export const battleIcons = `Air Alto Tev BlueBolt BlueCross Dazzle Electra GreenCross GreenReoccur Groove OrangeCross
  PinkBolt PinkCross Pop PurpleBolt PurpleCross RedCross RedReoccur Vorx Spark Star Vibe YellowCross`
  .split(/\s+/)
  .map((name) => `Tournaments${name}`);

/** Battle icons that show one of the characters; the others are drawn in one colour. */
const characters = /^Tournaments(Air|Alto|Tev|Dazzle|Electra|Groove|Pop|Vorx|Spark|Star|Vibe)$/;

/** The name without the ending of the narrow drawing, which each icon has, too. */
const iconOf = (name: string): string => name.replace(/Narrow$/, '');

/** Name under which `dv-icon` knows a battle's icon; none when that shows a character. */
export const svgBattleIcon = (name: string | undefined): string | undefined =>
  name && battleIcons.includes(iconOf(name)) && !characters.test(iconOf(name)) ? name : undefined;

/** Path of the picture of the character on a battle's icon; none when that is drawn in one colour. */
export const pngBattleIcon = (name: string | undefined): string | undefined =>
  name && characters.test(iconOf(name)) ? `assets/images/tournaments/${name}.png` : undefined;
