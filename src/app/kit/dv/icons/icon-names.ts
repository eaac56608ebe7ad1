/** Names of the picture icons by group; each is also the name of its file under `assets/icons/`. */
export const iconGroups = {
  basic: `
    arrow_up arrow_down account_circle apple amazon copyHours search close danger download lock remove
    left-arrow right-arrow separate_arrow combine_arrow done download_grey google invalid microsoft more_vert
    more undo file_download download-heatmap-icon double_arrow fullscreen fullscreen2 fullscreen_exit csv print
    file_upload link close_circle checked_circle build autorenew refresh drag_handle chevron_down left-chevron
    right-chevron chevron_right expand_more clock_on clock_off info cog user gears ungrouped username password
    email external-link users zoom_in zoom_out classes table-grid line-chart pie-chart certificate pdf
    wall-chart plus printer exclamation-mark presentation2 warning notifications triangle green_circle
    red_circle loading_circle warning-triangle warning-icon padlock sound mic mute view share eyedropper
    dv-main-mono-white-logo cookie trophy2 tournaments-bolt edit edit_black chat screenshot info_black
    warning_diamond_red exclamation-mark-red csv2`,
  nav: `
    dashboard menu mobile playlist folder abacus home store setup ticket worksheet singer logout guitar-electric
    details me bands play_game tournaments play_circle arrow_back arrow_forward social-care dashboard2 switch
    launch dv_admin dv_data dv_download dv_how-it-works dv_interactive-tools dv_playlist dv_purchases dv_stats
    dv_custom-leaderboards dv_tables-sessions dv_worksheets dv_cogwick_padlock dv_cogwick_me dv_cogwick_goal
    dv_help_centre dv_online_training dv_hello audio-stories certificate-hub colleagues organisation`,
  admin: `
    star star-open group add-user-button create-group-button withdraw mode_edit delete delete_outline band2 ufo
    teacher whiteboard man-waving-arm label cogwick_back_arrow duplicate wand_stars`,
  game: `
    coins coin earth speedo headphones singer2 singer-reverse playoff top-speech-bubble left-speech-bubble
    right-speech-bubble touch correct incorrect exit game-coin game-headphones game-info play-again stopwatch
    crossed trophy-blue`,
  other: `
    detail background calendar add-document vpn_key label_outline filter_list filter_list_off view_list
    content_copy access_time place folder file credit-card school university settings discount tick tick2 check
    tick_filled wonde2 mylogin timer offline invert_colour red-nose-event-logo red-nose-chars-white-stroke
    red-nose-chars red-nose red-nose-bordered priority volume_off volume_on name-tag gender reload circle
    qlvo-logo-color qlvo-logo-grey qlvo-logo-white qlvo-heatmap cogwick-logo-color cogwick-logo-grey
    cogwick-logo-white cogwick-heatmap whale smileys portholes lightningbolts flowers crosses mic-problems
    volume_on2 volume_off2 microphone microphone_off trial move-item auto-delete delete-forever`,
  footer: `
    mail_outline twitter facebook phone`,
  vorl: `
    music hand-b pick band rapper hat drummer hand2 fight vorler microphone battle-guitars battle-of-the-classes`,
  stats: `
    bar-chart graph contacts diploma presentation trophy white-star stat-bolt-on-logo`,
  shop: `
    cross shop-filter eye lips nose hair leg shirt guitar mustache amp shades camera hair2 mouth shirt2 trousers
    shirt3 shop backgrounds poster banners pets objects eyes facial makeup skin hair-store mouth-store head
    accessories bottoms clothing glasses outfits tops drumsticks other guitars instruments mics back`,
  collectionGroup: `
    championship-trophy-v1`,
  playlist: `
    play pause`,
  flag: `
    flag_uk flag_us flag_uae flag_aus flag_spain flag_france`,
  contactUs: `
    youtube pinterest instagram facebook_contact twitter_contact live-chat`,
  gdpr: `
    card-details emails encrypted more-info never-sell right-forgotten secure-servers share-data`,
  i18n: `
    uae_flag uk_flag en_flag us_flag cy_flag i18n_vo_en i18n_vo_en-GB i18n_vo_en-US i18n_vo_ar-SA i18n_vo_cy-GB
    i18n_vo_fr-FR i18n_vo_ro-RO i18n_vo_es-ES i18n_vo_de-DE i18n_vo_pl-PL i18n_vo_pt-PT i18n_vo_so-SO
    i18n_vo_sv-SE i18n_vo_uk-UA i18n_vo_nl-NL i18n_vo_ku-TR`,
  tournaments: `
    TournamentsBlueBolt TournamentsBlueCross TournamentsGreenCross TournamentsGreenReoccur
    TournamentsOrangeCross TournamentsPinkBolt TournamentsPinkCross TournamentsPurpleBolt TournamentsPurpleCross
    TournamentsRedCross TournamentsRedReoccur TournamentsYellowCross TournamentsAirNarrow TournamentsAltoNarrow
    TournamentsTevNarrow TournamentsBlueBoltNarrow TournamentsBlueCrossNarrow TournamentsDazzleNarrow
    TournamentsElectraNarrow TournamentsGreenCrossNarrow TournamentsGreenReoccurNarrow TournamentsGrooveNarrow
    TournamentsOrangeCrossNarrow TournamentsPinkBoltNarrow TournamentsPinkCrossNarrow TournamentsPopNarrow
    TournamentsPurpleBoltNarrow TournamentsPurpleCrossNarrow TournamentsRedCrossNarrow
    TournamentsRedReoccurNarrow TournamentsVorxNarrow TournamentsSparkNarrow TournamentsStarNarrow
    TournamentsVibeNarrow TournamentsYellowCrossNarrow circle_check`,
} as const;

/**
 * Flattens the groups, in the order they are written, into one plain list of names. Each text
 * starts with a line break and an indent, so `trim` has to come before `split`: without it every
 * group would yield an empty name first. Splitting on runs of white space lets a group wrap over
 * lines freely, so "\n    play pause" becomes "play" and "pause". Duplicates are kept:
 * "microphone" stands in both `other` and `vorl` and so appears twice, which only makes
 * `IconService` register the same address again under the same name. The result is typed as
 * `string[]`, so a misspelt name is not caught by the compiler.
 */
export const iconNames = Object.values(iconGroups).flatMap((names) => names.trim().split(/\s+/));
