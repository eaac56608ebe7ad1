/*
 * Supplies the made-up names and schools of the demo world. Lists of words are split once at load,
 * and the functions combine entries from them, drawing every choice from the Random they are
 * given. The same seed therefore gives the same result only while the lists, their order and the
 * order of the draws stay as they are. Game names travel as two places in their lists, and
 * registered schools are built up from place, ending, kind and region.
 */
import { OrgType } from '#app/core/state/codes';
import { type Random } from '#local/demo/random';

/**
 * The trim matters because the lists below begin and end with a line break, which would otherwise
 * leave an empty word at both ends.
 */
const words = (text: string): readonly string[] => text.trim().split(/\s+/);

export const girls = words(`
  Ada Amara Bea Cleo Dilys Edie Elif Esme Farah Freya Greta Hana Ines Isla Jaya Keira Lotte Lumi Maeve Marta Nadia Nell
  Orla Petra Priya Romy Saffy Sana Tilda Una Vera Willa Yara Zuri
`);
export const boys = words(`
  Abel Anton Arlo Bodhi Caleb Dario Dylan Emil Enzo Faris Finn Gus Hugo Idris Ivo Jonah Kofi Leo Malik Milo Nico Oren
  Percy Quinn Rafi Ravi Rory Sami Silas Theo Tomas Viggo Yusuf Zane
`);
export const surnames = words(`
  Abara Ashdown Barlow Birch Calder Castell Dashwood Denholm Eastwick Farrow Fenn Garside Hale Harrow Idowu Jessop Kaur
  Kestrel Lomax Marsh Mistry Nightingale Okoro Oakes Pell Pryor Quayle Rahman Rook Saddler Sorrell Thackray Underhill
  Varga Wainwright Wren Yates Zeller
`);

/**
 * The words of which game names consist, one from each list. A name is kept as the places of its words, counted from 1.
 */
export const vorlnameParts = {
  first: words(`
    Neon Turbo Velvet Cosmic Electric Lunar Rocket Thunder Disco Crystal Midnight Golden Jazzy Sonic Atomic Wild Marble
    Static Silver Echo Funky Solar Rainbow Copper
  `),
  last: words(`
    Comet Badger Falcon Groove Lightning Tiger Drummer Meteor Otter Panther Riff Shadow Sparrow Star Storm Tambourine
    Tempo Treble Vortex Wizard Zebra Bassline Firefly Kazoo
  `),
};

export function vorlname(first: number, last: number): string {
  // Places count from 1, so (1, 2) gives "Neon Badger". Nothing checks the range: 0 or a place
  // past the end puts the text "undefined" into the name. Inserting a word in the middle of a list
  // renames everybody whose kept places come after it.
  return `${vorlnameParts.first[first - 1]} ${vorlnameParts.last[last - 1]}`;
}

export function randomVorlname(random: Random) {
  // Both ends of whole are included, so 1 to length reaches every word and never leaves the list.
  const first_namepart_id = random.whole(1, vorlnameParts.first.length);
  const last_namepart_id = random.whole(1, vorlnameParts.last.length);
  return { vorlname: vorlname(first_namepart_id, last_namepart_id), first_namepart_id, last_namepart_id };
}

const places = words(`
  Alder Ash Barley Beck Birch Black Bramble Bridge Brook Burn Cedar Chalk Church Clay Cliff Copper Crow East Elm Fern
  Field Fox Gold Grange Green Hawk Hazel Heath High Hill Hollow Holly King Lake Lark Lime Long Maple Marsh Meadow Mill
  Moor North Oak Old Orchard Park Pine Queen Raven Red Ridge River Rook Rose Rush Salt Silver South Spring Stone Sun
  Swan Thorn Vale West White Willow Wind Wood
`);
const endings = words(
  `bourne bridge brook bury by combe cote dale den field ford ham hurst ley mere ton well wick worth`,
);
/**
 * Four of the six kinds are primary, so about two thirds of the schools drawn are too.
 */
const kinds = [
  { name: 'Primary School', type: OrgType.PRIMARY },
  { name: 'Junior School', type: OrgType.PRIMARY },
  { name: 'Academy', type: OrgType.ALLTHROUGH },
  { name: 'Church Primary School', type: OrgType.PRIMARY },
  { name: 'High School', type: OrgType.SECONDARY },
  { name: 'Community School', type: OrgType.PRIMARY },
];

export interface RegisteredSchool {
  readonly id: number;
  readonly name: string;
  readonly postcode: string;
  readonly urn: string;
  readonly type_of_school: number;
  readonly country: string;
  readonly region: string;
  readonly ukSubCountry: string;
  readonly ukSubRegion: string;
  readonly lat: number;
  readonly lng: number;
}

const partsOfTheUk: Readonly<Record<string, readonly [string, string]>> = {
  Fenshire: ['England', 'East of England'],
  Northmarch: ['Scotland', 'Southern Scotland'],
  Ouseland: ['England', 'East of England'],
  Westerdale: ['Wales', 'Mid Wales'],
  Saltcoast: ['England', 'South West'],
  Midvale: ['England', 'West Midlands'],
};

export const regions: readonly string[] = Object.keys(partsOfTheUk);

/** The areas to which a region belongs: its nation, and the part of that. */
export function inRegion(region: string) {
  // The region must be a key of the table; any other text makes this destructuring throw.
  const [ukSubCountry, ukSubRegion] = partsOfTheUk[region]!;
  return { region, ukSubCountry, ukSubRegion };
}

export const firstRegisteredId = 20_000;

/** Schools that a search finds, but to which nobody can sign in. */
export function registeredSchools(random: Random, count: number): RegisteredSchool[] {
  const taken = new Set<string>();
  const schools: RegisteredSchool[] = [];
  // A name drawn twice is thrown away and drawn again, which uses up random numbers but no id. The
  // loop ends only if the lists can form at least as many different names as are asked for.
  while (schools.length < count) {
    const kind = random.pick(kinds);
    const place = random.pick(places) + random.pick(endings);
    const name = `${place} ${kind.name}`;
    if (taken.has(name)) continue;
    taken.add(name);
    // The length is read before the push, so the first school gets id 20000 and urn "130000", and
    // both count on without gaps.
    schools.push({
      id: firstRegisteredId + schools.length,
      name,
      postcode: postcode(random, place),
      urn: String(130_000 + schools.length),
      type_of_school: kind.type,
      country: 'United Kingdom',
      ...inRegion(random.pick(regions)),
      lat: random.between(50.8, 54.9),
      lng: random.between(-3.2, 0.9),
    });
  }
  return schools;
}

function postcode(random: Random, place: string): string {
  // The letters leave out C, I, K, M, O and V, which British postcodes don't use in their last two
  // places.
  const letter = () => random.pick([...'ABDEFGHJLNPQRSTUWXYZ']);
  return `${place.slice(0, 2).toUpperCase()}${random.whole(1, 29)} ${random.whole(1, 9)}${letter()}${letter()}`;
}
