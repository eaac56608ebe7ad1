/**
 * The script has the line to itself until it is here. While it starts up the line is idle: that is the time for the
 * texts, however many there are. Imported before everything else.
 */
const link = Object.assign(document.createElement('link'), { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous' });
link.href = '/assets/i18n/en.json';
document.head.append(link);
