import { inject, Service } from '@angular/core';
import type {
  ColDef,
  ICellRendererParams,
  IHeaderParams,
  IInnerHeaderComponent,
  SelectionColumnDef,
} from 'ag-grid-community';
import { Subject } from 'rxjs';
import { LocaleService } from '#app/kit/pipes/locale.service';
import { numericColumn } from './grid-numbers';

/** Stands in a list of columns where the boxes for selecting rows should be. */
export const selectionColumnId = 'enrolled';

const byName = (one: string | null | undefined, other: string | null | undefined): number =>
  one && other ? one.localeCompare(other, undefined, { sensitivity: 'base' }) : Number(!one) - Number(!other);

const name: ColDef = { filter: false, sortingOrder: ['asc', 'desc'], comparator: byName };
const grey = 'grey-cell';

/** A row of a pupils' list. */
interface PupilRow {
  firstName?: string;
  lastName?: string;
  mathsName?: string;
}

function nameCell({ data }: ICellRendererParams<PupilRow>): HTMLElement {
  const cell = document.createElement('div');
  cell.className = 'name-cell';
  const full = cell.appendChild(document.createElement('span'));
  const last = document.createElement('strong');
  last.textContent = data?.lastName ?? '';
  full.append(`${data?.firstName ?? ''} `, last);
  if (data?.mathsName) cell.appendChild(document.createElement('small')).textContent = data.mathsName;
  return cell;
}

/** A header text with a mark that there is more to read. */
class InfoHeader implements IInnerHeaderComponent {
  private readonly element = document.createElement('span');

  init(params: IHeaderParams): void {
    this.element.className = 'info-header';
    this.refresh(params);
  }
  getGui(): HTMLElement {
    return this.element;
  }
  refresh({ displayName }: IHeaderParams): boolean {
    const mark = document.createElement('span');
    mark.className = 'material-symbols';
    mark.setAttribute('aria-hidden', 'true');
    mark.textContent = 'info';
    this.element.replaceChildren(displayName, mark);
    return true;
  }
}

/** Columns that several grids have, and ways to sort and to renew them. */
@Service()
export class AgGridService {
  private readonly locale = inject(LocaleService);

  /** Makes every grid on screen take its rows again, or draw its cells anew. No screen asks for either yet. */
  readonly reloadData$ = new Subject<void>();
  readonly reloadCells$ = new Subject<void>();

  readonly checkboxCol: SelectionColumnDef & ColDef = {
    colId: selectionColumnId,
    headerName: '',
    width: 50,
    pinned: 'left',
    lockPosition: 'left',
    cellClass: grey,
  };
  readonly nameCol: ColDef = {
    ...name,
    field: 'lastName',
    headerName: 'Name',
    // On a phone the pinned names leave room for the columns that scroll.
    initialWidth: window.innerWidth < 600 ? 130 : undefined,
    pinned: 'left',
    cellClass: [grey, 'column-cell'],
    cellRenderer: nameCell,
  };

  /**
   * A column of amounts: grouped digits, these decimals, "-" and the last place for a cell without a number. Only the
   * showcase has one yet.
   */
  numberCol(decimals = 0): ColDef {
    return {
      ...numericColumn,
      comparator: AgGridService.numberComparator,
      valueFormatter: ({ value }) => this.locale.figure(value as number | null, decimals),
    };
  }

  /** Keeps cells without a number at the end; the grid itself turns the answer round for a descending sort. */
  static numberComparator(
    one: unknown,
    other: unknown,
    _row?: unknown,
    _otherRow?: unknown,
    descending = false,
  ): number {
    const last = descending ? -1 : 1;
    const [first, second] = [typeof one === 'number', typeof other === 'number'];
    if (first && second) return (one as number) - (other as number);
    return first === second ? 0 : first ? -last : last;
  }

  /** A column whose heading explains itself. Only the showcase has one yet. */
  static headerInfoTooltip(headerName: string, headerTooltip: string): ColDef {
    return { headerName, headerTooltip, headerComponentParams: { innerHeaderComponent: InfoHeader } };
  }

  // No screen asks for what follows yet

  readonly firstNameCol: ColDef = { ...name, field: 'firstName', headerName: 'First', width: 110, cellClass: grey };
  readonly lastNameCol: ColDef = {
    ...name,
    field: 'lastName',
    headerName: 'Last',
    width: 110,
    cellClass: grey,
    initialSort: 'asc',
  };
  readonly mathsCol: ColDef = {
    field: 'mathsName',
    headerName: 'Maths Class',
    width: 120,
    filter: false,
    sortingOrder: ['asc', 'desc'],
    cellClass: grey,
  };
  readonly schoolNameCol: ColDef = {
    field: 'schoolName',
    headerName: 'School',
    width: 120,
    filter: false,
    sortingOrder: ['asc', 'desc'],
  };

  /** A username of the first three letters of both names, with a number where it is taken. */
  generateUsername(
    user: { first_name?: string | null; last_name?: string | null },
    existing: readonly (string | null | undefined)[],
  ): string {
    const first = this.usernamePreFormat(user.first_name);
    const last = this.usernamePreFormat(user.last_name);
    return first && last ? this.uniqueUn2((first.slice(0, 3) + last.slice(0, 3)).toLowerCase(), existing) : '';
  }

  usernamePreFormat(text: string | null | undefined): string | undefined {
    return text ? text.replace(/[^a-z\d]/gi, '') : undefined;
  }

  uniqueUn2(base: string, existing: readonly (string | null | undefined)[]): string {
    const taken = new Set(existing.map((username) => username?.toLowerCase()));
    let username = base;
    for (let number = 1; taken.has(username.toLowerCase()); number++) username = `${base}${number}`;
    return username;
  }
}
