/*
 * Adds a school with one maths class and three pupils, each in a different situation for the
 * check. The account list drives this: its names become the pupils, so an account and its pupil
 * can't drift apart.
 */
import { account } from '#local/demo-accounts';
import { addBand, addOrg, addPupil, knownPupil } from '#local/demo/builders';
import { type Random } from '#local/demo/random';
import { entries } from '#local/user/play/mtc';
import { type World } from '#local/world/world';

const schoolName = 'Tidewell Primary School';

export const accounts = [
  account('pupil with a check to take', schoolName, 'cleo.marsh', 'Guitar12', '1234'),
  account('the same, with access arrangements', schoolName, 'arlo.penn', 'Guitar12', '1234'),
  account('pupil whose Soundcheck is in MTC mode', schoolName, 'tess.quill', 'Guitar12', '1234'),
];

/** Adds a school whose multiplication check is running. */
export function seed(world: World, random: Random): void {
  const products = { qlvo: true, cogwick: false, mtc: true };
  const school = addOrg(world, { id: 141, name: schoolName, products, settings: { mtcLive: true } });
  const bandIds = [addBand(world, school, 'Seals Maths', 'maths').id];
  // The pupils are told apart by place alone, so these names must follow the order of accounts.
  const [cleo, arlo, tess] = accounts.map(({ name }) =>
    addPupil(world, random, { orgId: school.id, year: 4, bandIds: [...bandIds], own: knownPupil(name) }),
  );
  // Tess gets no entry here, only the setting below.
  for (const { id } of [cleo!, arlo!]) entries(world).set(id, { id, accessArr: id === arlo!.id, government: null });
  tess!.settings['mtcMode'] = true;
}
