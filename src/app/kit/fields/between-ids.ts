/** What separates ids in a text: commas, semicolons or, if they were copied from a spreadsheet, line ends or tabs. */
export const betweenIds = /\s*[,;]\s*|\s+/;
