import 'fake-indexeddb/auto';
import { DateFactory } from '#app/core/display/date-factory';

// test files share the date library: each leaves it in English
afterAll(() => DateFactory.setLocale('en-GB'));
