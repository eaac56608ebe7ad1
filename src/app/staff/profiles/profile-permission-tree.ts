/*
 * Holds the list of permissions with the links between them, and works out what else changes when
 * one is ticked or cleared. The group constants feed the rows of the tree, and a row names the ids
 * that go along with its own. withConsequences compares the selection before and after a click,
 * finds the row of the one id that differs and adds or removes the ids it names. It goes a single
 * step, so a row must itself name its children's children and its parents' parents wherever they
 * are to follow.
 */
import { PermissionId as P } from '#app/core/state/permission-id';

/**
 * Only selects and deselects link rows; level and position do not. P.VersionUpdates stands near
 * the end of the list, yet is cleared along with P.Settings.
 */
interface PermissionRow {
  permission: P;
  name: string;
  /** Indentation in the list: 0, 1 or 2. */
  level: number;
  /** Permissions that are ticked along with this one. */
  selects: readonly P[];
  /** Permissions that are cleared along with this one. */
  deselects: readonly P[];
}

/**
 * These three bring P.PaperHowItWorks when ticked, but not P.Paper, unlike their counterparts in
 * onlineGuide, which bring both levels above them.
 */
const paperGuide = [P.PaperHowItWorksBaseline, P.PaperHowItWorksPractice, P.PaperHowItWorksCheck];
const worksheets = [P.DefaultWorksheets, P.CustomWorksheets];
/**
 * Names both levels under P.Paper, because ticking it does not run through the rows of the ids it
 * brings.
 */
const paper = [P.PaperHowItWorks, ...paperGuide, P.Worksheets, ...worksheets, P.Data, P.Playlists];

const onlineGuide = [P.OnlineHowItWorksBaseline, P.OnlineHowItWorksPractice, P.OnlineHowItWorksCheck];
/**
 * Used in the row of P.Stats and, through online, in that of P.Online, so an id added here follows
 * both.
 */
const stats = [P.OverallLeaderboard, P.NearbySchools, P.Headlines, P.SchoolGraphs, P.CustomLeaderboards, P.Mtc];
const tournaments = [P.BattleOfTheBands, P.VorlSlams, P.TopOfTheVorls, P.CustomCompetitions];
/**
 * P.VersionUpdates is part of the group although its row stands apart from the others; rows are
 * found by id.
 */
const settings = [P.PrivacySettings, P.AvatarRefunds, P.Fines, P.VersionUpdates];
/** Go with "Settings", but are neither ticked nor cleared along with "Online". */
const closing = [P.Curfew, P.CloseShop];
const online = [
  P.OnlineHowItWorks,
  ...onlineGuide,
  P.SetTables,
  P.Sessions,
  P.Stats,
  ...stats,
  P.Torunaments,
  ...tournaments,
  P.Settings,
  ...settings,
];

/**
 * Clearing P.Downloads clears these seven but leaves P.Resources ticked.
 */
const downloads = [
  P.ShowAll,
  P.GettingStarted,
  P.Certificates,
  P.Displays,
  P.TeacherResources,
  P.ParentLetters,
  P.StaffMeeting,
];
/**
 * Holds P.Resources itself, which changes nothing: when it is ticked the Set drops the duplicate,
 * and when it is cleared the id is already gone. P.Tumblecount follows P.Resources, but its own
 * row has no links, so ticking it brings nothing.
 */
const resources = [P.Resources, P.Downloads, ...downloads, P.InteractiveTools, P.Tumblecount];

/**
 * Ticking P.CogwickStats brings these four; ticking one of them brings P.CogwickStats, but not the
 * other three.
 */
const cogwickStats = [P.EffortReport, P.StoryRecord, P.ChallengeResults, P.CertificateHub];
const cogwickSettings = [P.CogwickPrivacySettings, P.CogwickAvatarRefunds];
const cogwickResources = [
  P.CogwickShowAll,
  P.CogwickGettingStarted,
  P.CogwickCertificates,
  P.CogwickDisplays,
  P.CogwickTeacherResources,
  P.CogwickParentLetters,
  P.CogwickActivites,
];

/**
 * With the defaults a row stands alone at the top level. A row without deselects clears nothing
 * but itself, so a parent stays ticked even when its last child goes.
 */
const row = (
  permission: P,
  name: string,
  level = 0,
  selects: readonly P[] = [],
  deselects: readonly P[] = [],
): PermissionRow => ({ permission, name, level, selects, deselects });

/** The permissions in the order of the list, with those that follow from ticking or clearing each. */
export const profilePermissionTree: readonly PermissionRow[] = [
  row(P.qlvoMenu, 'QLVO Menu'),
  row(P.cwMenu, 'Cogwick Menu'),

  row(P.Paper, 'Paper', 0, paper, paper),
  row(P.PaperHowItWorks, 'How It Works', 1, [P.Paper, ...paperGuide], paperGuide),
  row(P.PaperHowItWorksBaseline, 'Baseline', 2, [P.PaperHowItWorks]),
  row(P.PaperHowItWorksPractice, 'Practice', 2, [P.PaperHowItWorks]),
  row(P.PaperHowItWorksCheck, 'Check', 2, [P.PaperHowItWorks]),
  row(P.Worksheets, 'Worksheets', 1, [P.Paper, ...worksheets], worksheets),
  row(P.DefaultWorksheets, 'Default Worksheets', 2, [P.Worksheets]),
  row(P.CustomWorksheets, 'Custom Worksheets', 2, [P.Worksheets]),
  row(P.Data, 'Data', 1, [P.Paper]),
  row(P.Playlists, 'Playlists', 1, [P.Paper]),

  row(P.Online, 'Online', 0, online, online),
  row(P.OnlineHowItWorks, 'How It Works', 1, [P.Online, ...onlineGuide], onlineGuide),
  row(P.OnlineHowItWorksBaseline, 'Baseline', 2, [P.Online, P.OnlineHowItWorks]),
  row(P.OnlineHowItWorksPractice, 'Practice', 2, [P.Online, P.OnlineHowItWorks]),
  row(P.OnlineHowItWorksCheck, 'Check', 2, [P.Online, P.OnlineHowItWorks]),
  row(P.SetTables, 'Set Tables', 1, [P.Online]),
  row(P.Sessions, 'Sessions', 1, [P.Online]),
  row(P.Stats, 'Stats', 1, [P.Online, ...stats], stats),
  row(P.OverallLeaderboard, 'Overall Leaderboard', 2, [P.Stats, P.Online]),
  row(P.NearbySchools, 'Nearby Schools', 2, [P.Stats, P.Online]),
  row(P.Headlines, 'Headlines', 2, [P.Stats, P.Online]),
  row(P.SchoolGraphs, 'School Graphs', 2, [P.Stats, P.Online]),
  row(P.CustomLeaderboards, 'Custom Leaderboards', 2, [P.Stats, P.Online]),
  row(P.Mtc, 'Mtc', 2, [P.Stats, P.Online]),
  row(P.Torunaments, 'Tournaments', 1, [P.Online, ...tournaments], tournaments),
  row(P.BattleOfTheBands, 'Vivovo vo vuz udore', 2, [P.Online, P.Torunaments]),
  row(P.VorlSlams, 'Vorl Slams', 2, [P.Online, P.Torunaments]),
  row(P.TopOfTheVorls, 'Rad ad Ida Vezaz', 2, [P.Online, P.Torunaments]),
  row(P.CustomCompetitions, 'Custom Competitions', 2, [P.Online, P.Torunaments]),
  row(P.Settings, 'Settings', 1, [P.Online, ...settings, ...closing], [...settings, ...closing]),
  row(P.PrivacySettings, 'Privacy Settings', 2, [P.Settings, P.Online]),
  row(P.AvatarRefunds, 'Avatar Refunds', 2, [P.Settings, P.Online]),
  row(P.Fines, 'Fines', 2, [P.Settings, P.Online]),
  row(P.Curfew, 'Curfew', 2, [P.Settings, P.Online]),
  row(P.CloseShop, 'Close Shop', 2, [P.Settings, P.Online]),

  row(P.Resources, 'Resources', 0, resources, resources),
  row(P.Downloads, 'Downloads', 1, [P.Resources, ...downloads], downloads),
  row(P.ShowAll, 'Show All', 2, [P.Resources, P.Downloads]),
  row(P.GettingStarted, 'Getting Started', 2, [P.Resources, P.Downloads]),
  row(P.Certificates, 'Certificates', 2, [P.Resources, P.Downloads]),
  row(P.Displays, 'Displays', 2, [P.Resources, P.Downloads]),
  row(P.TeacherResources, 'Teacher Resources', 2, [P.Resources, P.Downloads]),
  row(P.ParentLetters, 'Parent Letters', 2, [P.Resources, P.Downloads]),
  row(P.StaffMeeting, 'Staff Meeting', 2, [P.Resources, P.Downloads]),
  row(P.InteractiveTools, 'Interactive Tools', 1, [P.Resources]),

  row(P.CogwickStoryMode, 'Cogwick Story Mode'),
  row(P.CogwickStats, 'Cogwick Stats', 0, cogwickStats, cogwickStats),
  row(P.EffortReport, 'Effort Report', 1, [P.CogwickStats]),
  row(P.StoryRecord, 'Story Record', 1, [P.CogwickStats]),
  row(P.ChallengeResults, 'Challenge Results', 1, [P.CogwickStats]),
  row(P.CertificateHub, 'Certificate Hub', 1, [P.CogwickStats]),
  row(P.CogwickSettings, 'Cogwick Settings', 0, cogwickSettings, cogwickSettings),
  row(P.CogwickPrivacySettings, 'Cogwick Privacy Settings', 1, [P.CogwickSettings]),
  row(P.CogwickAvatarRefunds, 'Cogwick Avatar Refunds', 1, [P.CogwickSettings]),
  row(P.CogwickResources, 'Cogwick Resources', 0, cogwickResources, cogwickResources),
  row(P.CogwickShowAll, 'Show All', 1, [P.CogwickResources]),
  row(P.CogwickGettingStarted, 'Getting Started', 1, [P.CogwickResources]),
  row(P.CogwickCertificates, 'Certificates', 1, [P.CogwickResources]),
  row(P.CogwickDisplays, 'Displays', 1, [P.CogwickResources]),
  row(P.CogwickTeacherResources, 'Teacher Resources', 1, [P.CogwickResources]),
  row(P.CogwickParentLetters, 'Parent Letters', 1, [P.CogwickResources]),
  row(P.CogwickActivites, 'Activities', 1, [P.CogwickResources]),

  row(P.Classes, 'Classes'),
  row(P.Teachers, 'Teachers'),
  row(P.School, 'School'),
  row(P.Subscriptions, 'Subscriptions'),
  row(P.ContactUs, 'Contact Us'),
  row(P.Policies, 'Policies'),
  // The next two belong to "Online" and "Resources", but have their place here.
  row(P.VersionUpdates, 'Version Updates', 2, [P.Settings, P.Online]),
  row(P.Tumblecount, 'Tumblecount', 1),
  row(P.TrialHub, 'Trial Hub'),
  row(P.Naplan, 'NAPLAN'),
];

/** Adds what follows from ticking or clearing one permission. The permissions added have no further consequences. */
export function withConsequences(before: readonly P[], after: readonly P[]): P[] {
  // The ids just ticked come first, then those just cleared. Going from [P.Data] to [P.Data,
  // P.Mtc] gives [P.Mtc], and so does the way back.
  const changed = [...after.filter((id) => !before.includes(id)), ...before.filter((id) => !after.includes(id))];
  // This constant hides the function row in here. If nothing changed, changed[0] is undefined, no
  // row matches and a copy of after is returned.
  const row = profilePermissionTree.find(({ permission }) => permission === changed[0]);
  // With the keyboard all can be ticked at once; then exactly those are meant.
  if (changed.length !== 1 || !row) return [...after];
  // Ticking P.Mtc appends P.Stats and P.Online unless they are there; clearing it later leaves
  // both, as its deselects is empty. Either way the result is a new array and the arguments stay
  // as they were.
  return after.includes(row.permission)
    ? [...new Set([...after, ...row.selects])]
    : after.filter((id) => !row.deselects.includes(id));
}
