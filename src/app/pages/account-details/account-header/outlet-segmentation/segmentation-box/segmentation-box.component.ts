import { Component, input, output } from '@angular/core';

/**
 * Value with its caption, and below them a button to change it. If the value has a document, a tap opens it.
 */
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
