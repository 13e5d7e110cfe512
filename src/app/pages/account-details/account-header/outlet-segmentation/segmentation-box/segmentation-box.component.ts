import { Component, input, output } from '@angular/core';

/** A value above its caption, and below them the button that changes it. A value may have a document to open. */
@Component({
  selector: 'app-segmentation-box',
  template: `
    @if (hasDocument() && value()) {
      <button type="button" (click)="documentWanted.emit()">
        <b
          ><span>{{ value() }}</span></b
        >
        <small>{{ caption() }}</small>
      </button>
    } @else {
      <div>
        <b>{{ value() }}</b>
        <small>{{ caption() }}</small>
      </div>
    }
    <ng-content />
  `,
  styleUrl: 'segmentation-box.component.css',
})
export class SegmentationBoxComponent {
  readonly caption = input.required<string>();
  readonly value = input.required<string>();
  readonly hasDocument = input(false);
  readonly documentWanted = output<void>();
}
