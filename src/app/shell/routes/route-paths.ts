const teacher = '/school/teacher';
const student = '/school/student';

/** Places that code navigates to, by the area that they belong to. Nothing leads to some of them yet. */
export const routePaths = {
  // Both lead to the first page of whoever is signed in, and visitors to the start page.
  root: '',
  home: '/',
  setup: '/setup',
  play: {
    root: '/play',
    baseline: '/play/baseline',
    garage: '/play/garage',
    gig: '/play/gig',
    manageBaseline: '/play/manage-baseline',
  },
  auth: {
    root: '/auth',
    school: '/auth/school',
    schoolStudent: '/auth/school/student',
    schoolTeacher: '/auth/school/teacher',
    family: '/auth/family',
    tutor: '/auth/tutor',
    tutorTutee: '/auth/tutor/tutee',
    tutorTutor: '/auth/tutor/tutor',
  },
  teacher: {
    root: teacher,
    shop: `${teacher}/shop`,
    billing: `${teacher}/more/billing`,
    qlvo: {
      dashboard: `${teacher}/qlvo/dashboard`,
      matStats: `${teacher}/qlvo/mat/stats`,
      onlineTournaments: `${teacher}/qlvo/online/tournaments`,
      onlineTournamentsRuzaBuilder: `${teacher}/qlvo/online/tournaments/vivovo-vo-vuz-udore/builder`,
      onlineSettings: `${teacher}/qlvo/online/settings`,
      onlineNaplan: `${teacher}/qlvo/online/naplan`,
      onlineMtc: `${teacher}/qlvo/online/mtc`,
      onlineMtcUploadResults: `${teacher}/qlvo/online/mtc/upload-mtc-results`,
      helpOnlineTraining: `${teacher}/qlvo/help/online-training`,
    },
    cogwick: { dashboard: `${teacher}/cogwick/dashboard` },
    manage: {
      classes: `${teacher}/manage/classes`,
      classesCreator: `${teacher}/manage/classes/creator`,
      classesMaths: `${teacher}/manage/classes/maths`,
      organisation: `${teacher}/manage/organisation`,
      subscriptionsOverview: `${teacher}/manage/subscriptions/overview`,
      subscriptionsPurchase: `${teacher}/manage/subscriptions/purchase`,
      subscriptionsTrust: `${teacher}/manage/subscriptions/trust`,
      importStudent: `${teacher}/manage/import/student`,
      integrations: `${teacher}/manage/integrations`,
      integrationsWonde: `${teacher}/manage/integrations/wonde`,
      me: `${teacher}/manage/me`,
      orgTeachers: `${teacher}/manage/org/teachers`,
      teachersUpload: `${teacher}/manage/teachers/upload`,
      upload: `${teacher}/manage/upload`,
      wonde: `${teacher}/manage/wonde`,
    },
    mtc: { playSoundcheck: `${teacher}/mtc/play/soundcheck` },
  },
  student: {
    timeUp: `${student}/time-up`,
    mtc: {
      playMtc: `${student}/mtc/play/mtc`,
      homeSoundcheck: `${student}/mtc/home/soundcheck`,
      playSoundcheck: `${student}/mtc/play/soundcheck`,
    },
  },
  // The paths without a slash at the start are for the router, which takes them from the root. A link needs the slash.
  family: { root: 'family', switch: '/family/switch', manage: 'family/manage', billing: 'family/more/billing' },
  tutor: { manage: '/tutor/tutor/manage', billing: '/tutor/tutor/more/billing' },
  manage: { classes: '/manage/classes', subscriptionsOverview: '/manage/subscriptions/overview' },
  // An area that this client doesn't have yet.
  wrangles: { games: '/wrangles/games' },
  legacy: { qlvoDashboard: '/qlvo/dashboard', cogwickDashboard: '/cogwick/dashboard', billing: '/more/billing' },
} as const;
