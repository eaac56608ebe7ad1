/*
 * Holds the open state of the tool menu and the key of the open tool in two private signals, which
 * callers read through read-only views and change through the methods. Closing the menu leaves an
 * open tool as it is, but choosing a tool closes the menu.
 */
import { computed, Service, signal } from '@angular/core';

interface LauncherTool {
  key: string;
  label: string;
  description: string;
}

/** Which of the staff's floating tools is open, and whether their menu is. */
@Service()
export class LauncherService {
  readonly tools: readonly LauncherTool[] = [
    {
      key: 'feature-debug',
      label: 'Feature check',
      description: 'Live state of every feature flag for this account',
    },
  ];

  private readonly menu = signal(false);
  /**
   * One key, not a set: choosing another tool replaces the open one, and null means none.
   */
  private readonly tool = signal<string | null>(null);
  readonly menuOpen = this.menu.asReadonly();
  readonly openTool = this.tool.asReadonly();
  readonly featureDebugOpen = computed(() => this.isToolOpen('feature-debug'));

  isToolOpen(key: string): boolean {
    return this.tool() === key;
  }

  openMenu(): void {
    this.menu.set(true);
  }

  closeMenu(): void {
    this.menu.set(false);
  }

  selectTool(key: string): void {
    this.tool.set(key);
    this.closeMenu();
  }

  closeTool(): void {
    this.tool.set(null);
  }

  closeAll(): void {
    this.closeMenu();
    this.closeTool();
  }

  // No screen asks for what follows yet

  toggleMenu(): void {
    this.menu.update((open) => !open);
  }
}
