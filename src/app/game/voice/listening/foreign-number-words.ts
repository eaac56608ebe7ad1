/*
 * Holds the spoken numbers of each language as plain word lists, in which the position gives the
 * value. `small` runs from 0 to 19, `tens` from 20 in steps of ten, and `hundreds` from 100 to
 * 400. A space parts two entries and a slash parts variants of the same number, so a number of
 * several words is written as one, such as "dixsept" for 17. Adding or dropping an entry in the
 * middle shifts the value of all that follow. Where a language has a `join`, it builds the numbers
 * between the tens.
 */
import type { Numerals } from './number-words';

/**
 * For languages that say the unit before the ten. It takes the connecting word first and gives the
 * `join` function: with "und", the parts "zwanzig" and "drei" become "dreiundzwanzig", 23.
 */
const unitFirst =
  (and: string) =>
  (ten: string, unit: string): string =>
    unit + and + ten;

/** The number words of each language, by the first part of its code. */
export const foreignNumerals: Readonly<Record<string, Numerals>> = {
  ar: {
    small:
      'صفر واحد/واحدة اثنان/اثنين ثلاثة أربعة خمسة ستة سبعة ثمانية تسعة عشرة أحدعشر اثناعشر/اثنيعشر ثلاثةعشر أربعةعشر خمسةعشر ستةعشر سبعةعشر ثمانيةعشر تسعةعشر',
    tens: 'عشرون/عشرين ثلاثون/ثلاثين أربعون/أربعين خمسون/خمسين ستون/ستين سبعون/سبعين ثمانون/ثمانين تسعون/تسعين',
    hundreds: 'مائة/مئة مائتان/مائتين/مئتان/مئتين ثلاثمائة/ثلاثمئة أربعمائة/أربعمئة',
    join: unitFirst('و'),
    and: 'و',
  },
  cy: {
    small:
      'dim/sero un dau/dwy tri/tair pedwar/pedair pump chwech saith wyth naw deg undegun undegdau undegtri undegpedwar undegpump undegchwech undegsaith undegwyth undegnaw',
    tens: 'dauddeg trideg pedwardeg pumdeg chwedeg saithdeg wythdeg nawdeg',
    hundreds: 'cant daugant trichant pedwarcant',
  },
  de: {
    small:
      'null ein/eins zwei/zwo drei vier fünf sechs sieben acht neun zehn elf zwölf dreizehn vierzehn fünfzehn sechzehn siebzehn achtzehn neunzehn',
    tens: 'zwanzig dreißig/dreissig vierzig fünfzig sechzig siebzig achtzig neunzig',
    hundreds: 'einhundert/hundert zweihundert dreihundert vierhundert',
    join: unitFirst('und'),
  },
  es: {
    small:
      'cero uno/un dos tres cuatro cinco seis siete ocho nueve diez once doce trece catorce quince dieciséis diecisiete dieciocho diecinueve',
    tens: 'veinte treinta cuarenta cincuenta sesenta setenta ochenta noventa',
    hundreds: 'ciento/cien doscientos trescientos cuatrocientos',
    // The twenties merge into one word and drop "veinte": 21 is "veintiuno", whereas 31 is
    // "treintayuno".
    join: (ten, unit, value) => (value < 30 ? `veinti${unit}` : `${ten}y${unit}`),
  },
  fr: {
    small:
      'zéro un deux trois quatre cinq six sept huit neuf dix onze douze treize quatorze quinze seize dixsept dixhuit dixneuf',
    tens: 'vingt trente quarante cinquante soixante - quatrevingt/quatrevingts',
    hundreds: 'cent deuxcent/deuxcents troiscent/troiscents quatrecent/quatrecents',
    teensAfter: [60, 80],
    // The "-" in `tens` holds the place of 70, so that "quatrevingt" stays at 80. French counts on
    // from 60 and 80 with the words for 10 to 19, as `teensAfter` says: 75 is "soixantequinze" and
    // 95 "quatrevingtquinze". "et" stands only before a final 1 below 80, so 21 is "vingtetun" and
    // 71 "soixanteetonze", but 81 is "quatrevingtun".
    join: (ten, unit, value) => (value % 10 === 1 && value < 80 ? `${ten}et${unit}` : ten + unit),
  },
  nl: {
    small:
      'nul één twee drie vier vijf zes zeven acht negen tien elf twaalf dertien veertien vijftien zestien zeventien achttien negentien',
    tens: 'twintig dertig veertig vijftig zestig zeventig tachtig negentig',
    hundreds: 'honderd/eenhonderd tweehonderd driehonderd vierhonderd',
    join: unitFirst('en'),
  },
  pl: {
    small:
      'zero jeden dwa trzy cztery pięć sześć siedem osiem dziewięć dziesięć jedenaście dwanaście trzynaście czternaście piętnaście szesnaście siedemnaście osiemnaście dziewiętnaście',
    tens: 'dwadzieścia trzydzieści czterdzieści pięćdziesiąt sześćdziesiąt siedemdziesiąt osiemdziesiąt dziewięćdziesiąt',
    hundreds: 'sto dwieście trzysta czterysta',
  },
  pt: {
    small:
      'zero um dois três quatro cinco seis sete oito nove dez onze doze treze catorze/quatorze quinze dezasseis/dezesseis dezassete/dezessete dezoito dezanove/dezenove',
    tens: 'vinte trinta quarenta cinquenta sessenta setenta oitenta noventa',
    hundreds: 'cento/cem duzentos trezentos quatrocentos',
    // The "e" is added even after a ten that ends in one: 21 is "vinteeum".
    join: (ten, unit) => `${ten}e${unit}`,
    and: 'e',
  },
  ro: {
    small:
      'zero unu/una doi/două trei patru cinci șase șapte opt nouă zece unsprezece doisprezece/douăsprezece treisprezece paisprezece cincisprezece șaisprezece șaptesprezece optsprezece nouăsprezece',
    tens: 'douăzeci treizeci patruzeci cincizeci șaizeci șaptezeci optzeci nouăzeci',
    hundreds: 'osută douăsute treisute patrusute',
    // For example, 21 is "douăzecișiunu".
    join: (ten, unit) => `${ten}și${unit}`,
  },
  sv: {
    small:
      'noll ett/en två tre fyra fem sex sju åtta nio tio elva tolv tretton fjorton femton sexton sjutton arton nitton',
    tens: 'tjugo trettio fyrtio femtio sextio sjuttio åttio nittio',
    hundreds: 'etthundra/hundra tvåhundra trehundra fyrahundra',
  },
  uk: {
    small:
      "нуль один/одна два/дві три чотири п'ять шість сім вісім дев'ять десять одинадцять дванадцять тринадцять чотирнадцять п'ятнадцять шістнадцять сімнадцять вісімнадцять дев'ятнадцять",
    tens: "двадцять тридцять сорок п'ятдесят шістдесят сімдесят вісімдесят дев'яносто",
    hundreds: 'сто двісті триста чотириста',
  },
};
