import { computed, inject, linkedSignal, Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { UserSessions } from '#app/core/domain/session-record';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from './storage.service';

type Row = Record<string, unknown>;

/** When a pupil plays the gig. */
export interface GigSettings {
  /** A gig is due now, and comes before any other game. */
  enabled?: boolean;
  /** An adult has asked for this gig. Only the service acts on that. */
  force?: boolean;
  /** Unix seconds of the last gig game. */
  last_played_at?: number | null;
  /**
   * Set on the device when the service gives this pupil no gigs at all, even in a month without one. Then the next month
   * opens none either.
   */
  isOff?: boolean;
}

/** The key under which a user's play data lie. A parent's device keeps those of the children under the same keys. */
export const playKey = (userId: number | string, name: string): string => `${userId}.play2.${name}`;

/**
 * The signed-in user's play data as last known, for quick starts and for play without a connection.
 * Reading a field gives a promise; assigning it starts the write and does not wait for it.
 */
@Service()
export class Play2Store {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);

  private readonly mtcMode = linkedSignal({
    source: computed(() => this.store.user?.id),
    computation: () => ({ mtcMode: false, accessControl: false }),
  });
  /** Whether the play hub's background shows. */
  readonly bg = new BehaviorSubject(true);

  /** How the pupil's teacher wants Soundcheck played. It is kept in memory only: off until the service has told. */
  get mtcModeSettings(): { mtcMode: boolean; accessControl: boolean } {
    return this.mtcMode();
  }
  set mtcModeSettings(value: { mtcMode: boolean; accessControl: boolean }) {
    this.mtcMode.set(value);
  }

  get vorlSlams(): Promise<unknown[] | null> {
    return this.get('vorlSlams');
  }
  set vorlSlams(value: unknown[]) {
    this.set('vorlSlams', value);
  }

  get battles(): Promise<unknown[] | null> {
    return this.get('battles');
  }
  set battles(value: unknown[]) {
    this.set('battles', value);
  }

  /** Tournaments, cleaned for this user. */
  get botws(): Promise<unknown[] | null> {
    return this.get('botws');
  }
  set botws(value: unknown[]) {
    this.set('botws', value);
  }

  /** Scores of the recent Studio games by Unix time. */
  get last10StudioGames(): Promise<Record<string, number> | null> {
    return this.get('last10StudioGames');
  }
  set last10StudioGames(value: Record<string, number>) {
    this.set('last10StudioGames', value);
  }

  /** The pupil's classes with their set tables. */
  get bands(): Promise<Row[] | null> {
    return this.get('bands');
  }
  set bands(value: Row[]) {
    this.set('bands', value);
  }

  /** The organisation's play settings. */
  get settings(): Promise<Row | null> {
    return this.get('settings');
  }
  set settings(value: Row) {
    this.set('settings', value);
  }

  /** Sessions set by teachers. */
  get sessions(): Promise<UserSessions | null> {
    return this.get('sessions');
  }
  set sessions(value: UserSessions) {
    this.set('sessions', value);
  }

  get userGigSettings(): Promise<GigSettings | null> {
    return this.get('userGigSettings');
  }
  set userGigSettings(value: GigSettings) {
    this.set('userGigSettings', value);
  }

  /** The live answer times of each question. */
  get questionCache(): Promise<Row | null> {
    return this.get('questionCache');
  }
  set questionCache(value: Row) {
    this.set('questionCache', value);
  }

  get goalResults(): Promise<Row | null> {
    return this.get('goalResults');
  }
  set goalResults(value: Row) {
    this.set('goalResults', value);
  }

  get practiceSettings(): Promise<Row | null> {
    return this.get('practiceSettings');
  }
  set practiceSettings(value: Row) {
    this.set('practiceSettings', value);
  }

  /** Where game results go. */
  get gameServerUrl(): Promise<string | null> {
    return this.get('gameServerUrl');
  }
  set gameServerUrl(value: string) {
    this.set('gameServerUrl', value);
  }

  /** The organisation takes part in the national multiplication tables check. */
  get isMtcOrg(): Promise<boolean | null> {
    return this.get('isMtcOrg');
  }
  set isMtcOrg(value: boolean) {
    this.set('isMtcOrg', value);
  }

  /** The play hub's list of games, shared by all users of the device. */
  get config(): Promise<Row | null> {
    return this.storage.getItem('play2.config');
  }
  set config(value: Row) {
    this.write('play2.config', value);
  }

  /** The configuration of gig games as JSON text, shared by all users of the device. */
  get gigGameConfig(): Promise<string | null> {
    return this.storage.getItem('play2.gigGameConfig');
  }
  set gigGameConfig(value: string) {
    this.write('play2.gigGameConfig', value);
  }

  getUserActiveTables(userId: number): Promise<number[] | null> {
    return this.storage.getItem(playKey(userId, 'activeTables'));
  }

  setUserActiveTables(tables: number[], userId: number): void {
    this.write(playKey(userId, 'activeTables'), tables);
  }

  /** Reads a value of the signed-in user; null while nobody is signed in. */
  async get<T>(name: string): Promise<T | null> {
    const userId = this.store.user?.id;
    return userId ? this.storage.getItem<T>(playKey(userId, name)) : null;
  }

  set(name: string, value: unknown): void {
    const userId = this.store.user?.id;
    if (userId) this.write(playKey(userId, name), value);
  }

  /** Writes without waiting. These are only copies: a failed write costs the quick start, not the data. */
  private write(key: string, value: unknown): void {
    this.storage.setItem(key, value).catch((reason) => console.warn('Play data not kept on the device', reason));
  }

  // No screen asks for what follows yet

  get activeTables(): Promise<number[] | null> {
    return this.get('activeTables');
  }
  set activeTables(value: number[]) {
    this.set('activeTables', value);
  }
}
