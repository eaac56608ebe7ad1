/** Kinds of actions. The server stores these texts, and those of the categories below, as they are. */
export const TeacherAction = {
  DownloadStudentData: 'Download Student Data',
  DownloadCertificate: 'Download Certificate',
  CurfewChanged: 'Curfew Changed',
} as const;
/**
 * The union of the texts, such as 'Curfew Changed', and not of the keys. It rests on `as const`:
 * without that the values would widen to string and any text would compile.
 */
export type TeacherAction = (typeof TeacherAction)[keyof typeof TeacherAction];

/**
 * A key and its text may differ freely, as with `TopOfTheVorls`. Renaming a key leaves stored
 * records alone, while editing a text splits old records from new ones.
 */
export const CertificateCategory = {
  VorlStatus: 'Vorl Status',
  GoneGreen: 'Gone Green',
  BattleOfTheBands: 'Vivovo vo vuz Udore',
  BattleMvp: 'Battle MVP',
  TopOfTheVorls: 'Rad ad ida Vezaz',
  CustomCompetition: 'Custom Competition',
  CogwickHub: 'Cogwick Hub',
} as const;
export type CertificateCategory = (typeof CertificateCategory)[keyof typeof CertificateCategory];

/**
 * `FluencyStats` and `TrustFluencyStats` differ in 'Student' and 'Group', and also in the capital
 * of 'Stats'. Evening out the spelling would change what gets stored.
 */
export const DownloadCategory = {
  AvatarPurchases: 'Avatar Purchases',
  WorksheetData: 'Worksheet Data',
  SessionsPupilSummary: 'Sessions Pupil Summary',
  Heatmap: 'Heatmap',
  FluencyStats: 'Fluency Stats - Student Average per Table',
  EffortStats: 'Effort Stats',
  TrustFluencyStats: 'Fluency stats - Group Average per Table',
  GigStats: 'Gig Stats',
  StudioStats: 'Studio Stats',
  SoundcheckStats: 'Soundcheck Stats',
  OverallLeaderboardStats: 'Overall Leaderboard Stats',
  CustomLeaderboardsStats: 'Custom Leaderboards Stats',
  BattlesPlayerResults: 'Battles Player Results',
  VorlslamHistory: 'Vorlslam History',
  TopOfTheVorlsPupilResults: 'Rad ad ida Vezaz Pupil Results',
  AvatarRefunds: 'Avatar Refunds',
  MtcHubEnrolledPupilResults: 'MTC Hub Enrolled Pupil Results',
  CogwickActivityGoal: 'Cogwick Activity Goal',
  CogwickEffortReport: 'Cogwick Effort Report',
  CogwickStoryRecord: 'Cogwick Story Record',
  CogwickChallengeResults: 'Cogwick Challenge Results',
  CogwickAvatarRefunds: 'Cogwick Avatar Refunds',
} as const;
/**
 * `LogApi` accepts this type or any string, so a misspelt category still compiles there.
 */
export type DownloadCategory = (typeof DownloadCategory)[keyof typeof DownloadCategory];
