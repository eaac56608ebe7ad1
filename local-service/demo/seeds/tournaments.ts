/*
 * Adds tournaments that are running, over and still to come, as days counted from today's midnight
 * at the demo school. Most are owned by a staff member and share one helper that makes them live
 * unless the form says otherwise. Richer events start from a fully filled form and override parts
 * of it. The last tournament belongs to a teacher and depends on a group of schools that is stored
 * just before it.
 */
import { type ViruPoster, type ViruSlides, viruAreas } from '#app/core/net/endpoints/tournament/viru-records';
import { demoOrg, person } from '#local/demo/builders';
import { eventBanner } from '#local/demo/event-banner';
import {
  type EventForm,
  Invitation,
  addTournament,
  closed,
  draft,
  live,
  schoolGroups,
} from '#local/tournaments/events';
import { dayStart } from '#local/world/clock';
import { type World } from '#local/world/world';

/**
 * In seconds, to match the clock that dayStart is given.
 */
const day = 86_400;
/**
 * Spreading this copies references to the two arrays, not their contents, so a form should replace
 * them rather than change them in place.
 */
const nationwide = { competitionType: 'country', competitionSubType: ['country:United Kingdom'], orgIds: [] };

export function seed(world: World): void {
  const today = dayStart(world.seconds(), world.orgs.get(demoOrg.school)!.timezone);
  // `to` is exclusive, and an event ends one second before midnight: days(-2, 5) began two days
  // ago, ends at the close of day 4 and lasts seven days.
  const days = (from: number, to: number) => ({ start: today + from * day, end: today + to * day - 1 });
  const staff = person(world, 'staff@quilvo.example');
  // The ids are fixed, since they are parts of the addresses that journeys open.
  const add = (id: number, form: EventForm, owner = staff) => addTournament(world, owner, { state: live, ...form }, id);

  // Four events share these fields and differ in their dates: 801 is running, 802 ended two days
  // ago, 803 starts in two days, and 804 ended weeks ago.
  const national = { isCustomViru: false, population: 'United Kingdom', schoolFilters: 'nearby,lea,schoolType' };
  add(801, {
    ...national,
    name: 'Rad ad ida Vezaz',
    slug: 'rad',
    bannerImg: eventBanner('#261167', '#6f3fd0'),
    ...days(-2, 5),
  });
  add(802, {
    ...national,
    name: 'Nines at Noon',
    slug: 'nines',
    bannerImg: eventBanner('#103b5c', '#3fa9f5'),
    ...days(-5, -1),
  });
  add(803, {
    ...national,
    name: 'The Big Twelve',
    slug: 'twelve',
    bannerImg: eventBanner('#7a1145', '#ffb300'),
    ...days(2, 4),
  });
  add(804, { ...national, name: 'Rad ad ida Vezaz: Autumn', slug: 'rad-autumn', ...days(-67, -53) });

  // The order of the spreads matters: `furnished` sets the whole country as population, and the
  // later line narrows it to Fenshire.
  add(805, {
    ...furnished('Fenshire Festival of Tables', 'fenshire', '#4a2984', '#e91e63'),
    ...days(-4, 6),
    population: 'Fenshire',
    dailyLimitSetting: true,
    dailyLimitMinutes: 30,
    slides: prizes,
  });
  // Has neither banner nor files, which makes it the plain counterpart of the furnished events.
  add(806, { name: 'Summer Encore', slug: 'summer-encore', ...nationwide, ...days(20, 27) });
  // The other schools play little in this one, so that the demo school has places on every leaderboard.
  add(807, { ...furnished('Harvest Headliners', 'harvest', '#6b2d0b', '#ffb300'), ...days(-24, -10), rivalry: 0.25 });
  add(808, {
    ...furnished('Spring Soundwave', 'soundwave', '#0b4f3c', '#3fa9f5'),
    ...days(9, 12),
    restrictedTimes: true,
  });

  // Events for the staff's builder: a draft, one that is closed, and one without results of schools. The demo school
  // sees none of them.
  const { region, ukSubCountry } = world.schools[0]!;
  // The empty `joined` removes the demo school that `furnished` puts in, and orgIds names the
  // second school instead. Region and country come from a school in the world, so these filters
  // match at least that one.
  add(821, {
    ...furnished('Winter Warm-up', 'winter', '#103b5c', '#3fa9f5'),
    ...days(30, 33),
    state: draft,
    joined: [],
    slides: prizes,
    competitionType: 'uk',
    competitionSubType: [
      `uk:${ukSubCountry}`,
      `uk-regional:${region}`,
      'country:United Kingdom',
      'customLocation:Around Fenwater,52.5,-1.2,25',
    ],
    orgIds: [demoOrg.secondSchool],
  });
  // Its own state replaces the default of `live`, since the form is spread after it.
  add(822, { name: 'Midsummer Mix', slug: 'midsummer', ...nationwide, ...days(-190, -187), state: closed });
  // Chosen by school ids alone, so competitionSubType is empty and orgIds holds the one school
  // that may take part.
  add(823, {
    name: 'Quiet Quavers',
    slug: 'quavers',
    ...days(-1, 3),
    showSchoolResults: false,
    competitionType: 'ids',
    competitionSubType: [],
    orgIds: [demoOrg.secondSchool],
    joined: [demoOrg.secondSchool],
  });

  const teacher = person(world, 'teacher@larkhill.example');
  // A school whose place isn't known, which the group's map leaves out.
  const unplaced = Object.assign(world.schools[3]!, { lat: NaN, lng: NaN });
  // The owner's own school is listed too, as accepted. The unplaced school is the world's own
  // record changed in place, so it has no position anywhere else either, and the world needs at
  // least four schools.
  const invited = new Map<number, Invitation>([
    [demoOrg.school, Invitation.Accepted],
    [demoOrg.secondSchool, Invitation.Accepted],
    [unplaced.id, Invitation.Pending],
  ]);
  const group = { id: 851, name: 'Fenwater neighbours', ownerOrgId: demoOrg.school, ownerUserId: teacher.id, invited };
  // Tournament 809 refers to this group by id, so the two must keep the same one.
  schoolGroups(world).set(group.id, group);
  const bannerImg = eventBanner('#0b4f6c', '#c8d820');
  // The teacher is passed as owner, because the default would make this a staff event.
  add(
    809,
    {
      name: 'Neighbours’ Cup',
      slug: 'neighbours',
      isCustomViru: false,
      viru_group: group.id,
      bannerImg,
      ...days(-3, 4),
    },
    teacher,
  );
}

/**
 * Declared after `seed` but read only when that runs. Calling `seed` while the module is still
 * loading would throw.
 */
const prizes: ViruSlides = {
  showPrizesSlide: true,
  prizeSlideText: '<p>The three <b>best classes</b> win a prize for their school.</p>',
  prize1Text: 'A drum kit',
  prize2Text: 'A set of ukuleles',
  prize3Text: 'A box of badges',
};

/** An event made by staff, with every leaderboard, filter, file and text. The demo school has joined it. */
function furnished(name: string, slug: string, ground: string, beam: string): EventForm {
  // Every file link is built from the slug, so changing a slug also changes where its poster,
  // certificate and other files are expected.
  const address = `/content/events/${slug}`;
  const link = (text: string, file: string) => ({ text, url: `${address}/${file}` });
  const files: ViruPoster = {
    lang: 'English',
    heroWebsite: link('Download Picture', 'hero.png'),
    infoPosterPdf: link('Download Poster', 'poster.pdf'),
    infoPosterPng: link('Download Poster', 'poster.png'),
    resultPoster: {
      ...link('Download Certificate', 'certificate.png'),
      bnwUrl: `${address}/certificate-reduced.png`,
      colorTextName: '#170a2b',
      colorTextDesc: '#170a2b',
      colorTextDate: '#170a2b',
    },
    resultPosterBlankPdf: link('Download Certificate', 'certificate.pdf'),
    resultPosterBlankPng: link('Download Certificate', 'certificate.png'),
    socialMediaPack: link('Download Pack', 'social-pack.zip'),
    tncs: link("Download T&C's", 'terms.pdf'),
  };
  // There are no dates or state in this form: the caller spreads in the dates, and `add` supplies
  // the state. The event's name is written into the letter and press release here, while marks
  // such as {{timezone}} and [orgName] stay in the text to be filled in later.
  return {
    name,
    slug,
    population: 'United Kingdom',
    ...nationwide,
    joined: [demoOrg.school],
    bannerImg: eventBanner(ground, beam, name),
    styles: {
      bgColor: ground,
      textColor: '#ffffff',
      borderColor: '#c8d820',
      resultsBarBgColor: '#c8d820',
      resultsBarTextColor: '#170a2b',
      buttonBgColor: '#c2185b',
      buttonTextColor: '#ffffff',
    },
    leaderboards: [...viruAreas, 'school', 'class', 'pupil'].map((type) => ({ type, enabled: true })),
    schoolFilters: 'region,nearby,lea,schoolType,country,ukSubCountry,ukSubRegion',
    brochureUrl: address,
    posters: [files],
    parentLetter: `<p>Dear parents and carers,</p>
<p>Our school takes part in <b>${name}</b>, a friendly times tables competition. Every correct answer in any game earns
your child's class a point.</p>
<p>Each day of the competition begins at midnight ({{timezone}}) and ends at the next ({{timezone}}). A few minutes a
day are plenty.</p><p>Thank you for cheering them on!</p>`,
    pressRelease: `<h3>[orgName:uppercase] COMES [schoolPosition] IN ${name.toUpperCase()}</h3>
<p>[pupils] students of [orgName] gave [total] correct answers in ${name}, a times tables competition between
[schoolCount] schools.</p><p>Everybody at [orgName] is proud of coming [schoolPosition].</p>`,
  };
}
