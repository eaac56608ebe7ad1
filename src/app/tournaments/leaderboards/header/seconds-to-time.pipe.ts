/*
 * Splits a number of seconds into whole hours, minutes and seconds, and joins them as words or in
 * a short form.
 */
import { Pipe, type PipeTransform } from '@angular/core';

const counted = (count: number, unit: string) => `${count} ${unit}${count === 1 ? '' : 's'}`;

/** A duration in English: "1 minute 30 seconds", or in short "1m 30s". */
@Pipe({ name: 'secondsToTime' })
export class SecondsToTimePipe implements PipeTransform {
  transform(value: number | null | undefined, format: 'full' | 'short' = 'full'): string {
    if (value == null || Number.isNaN(Number(value))) return '';
    const hours = Math.floor(value / 3600);
    const minutes = Math.floor((value % 3600) / 60);
    const seconds = Math.floor(value % 60);
    // At most two units are shown: 7260 gives "2h 1m", and 3661 gives "1h 1m" without its last
    // second.
    if (format === 'short') return hours ? `${hours}h ${minutes}m` : `${minutes}m ${seconds}s`;
    const larger = [hours && counted(hours, 'hour'), minutes && counted(minutes, 'minute')].filter(Boolean);
    // Zero seconds are dropped after a larger unit, so 120 gives "2 minutes", but 0 alone still
    // gives "0 seconds".
    return (seconds || !larger.length ? [...larger, counted(seconds, 'second')] : larger).join(' ');
  }
}
